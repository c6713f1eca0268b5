#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class CursorTextField;
class CustomMenuItem;

/// Where a guild is founded: it takes a name, an emblem, and gold enough. The name goes to the opener, which asks the
/// server, and the emblem into `GuildLayer::picFile`.
class CreateGuildLayer : public BasicPopLayer {
public:
    static constexpr int EmblemCount = 19;
    /// The first emblem's tag is one above.
    static constexpr int EmblemTag = 1000;

    CreateGuildLayer(std::string createMsg, std::string createRemind, Listener<std::string>* msgScene);

    void onEnter() override;

private:
    void addEmblems();
    void selectGuildImage(CustomMenuItem* emblem);
    void okMenuItemCallback();
    void cancelCallback() { exitAction(this); }
    /// What the player still lacks; "" when all is there.
    std::string getRefusal() const;

    std::string createMsg;     ///< stands before the name's field
    std::string createRemind;  ///< tells the price
    Weak<Listener<std::string>> msgScene;
    CursorTextField* nameField = nullptr;
    CustomMenu* menu = nullptr;
    Sprite* selectMark = nullptr;
    /// In this pop-up, not in an earlier one.
    bool picSelected = false;
};
