#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "engine/text/EditBox.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"

class StrokeLabel;

/// Creates an account: a name, a password typed twice, and a game server. Then the title goes on with it. No screen
/// leads here so far: players sign in through the channel.
class RegisterLayer : public BaseLayer, public Listener<std::string, const char*> {
public:
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

    /// A server was chosen.
    void callMeBack(std::string ip, const char* name) override;

private:
    void addCaptions();
    EditBox* addBox(const std::string& placeholderKey, float y);
    std::string findServerName();
    void chooseServer();
    void singUp();
    void singUpOk();
    void cancel();

    Ref<Dictionary> texts;
    EditBox* accountBox = nullptr;
    EditBox* passwordBox = nullptr;
    EditBox* confirmBox = nullptr;
    StrokeLabel* serverLabel = nullptr;
};
