#pragma once

#include <string>

#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"

class Dictionary;
class Menu;

/// The system screen: gift codes, settings, help, the player's invitation id, and the ways out to another account or
/// out of the game.
class CompositeLayer : public BaseLayer, public Listener<std::string> {
public:
    /// The one that is on show, if any.
    inline static Weak<CompositeLayer> m_this;

    CompositeLayer();

    void onEnter() override;
    /// A gift code was typed.
    void callMeBack(std::string code) override;
    /// Ends the game once the channel agrees.
    static void quit();

private:
    void addButtons(const Dictionary* texts);
    void menuCallback(Node* button);
    void askForGiftCode();
    void giftGetOk();
    static void loginAgain();

    /// The last one that was typed, when it is one that has to be ended.
    std::string newCode;
};
