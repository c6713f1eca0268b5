#pragma once

#include <string>

#include "frame/dialogs/CustomMessageBox.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"

/// The one place that turns an error code into something the player sees, and shows short notices.
///
/// A few codes are acted upon instead of shown: 20 renews the session, 1301 and 1302 lead to the world map, and after
/// -999 (the game must be updated) closing the message ends the game. All others have their text in plist/error.plist.
/// What the player has not asked for goes without a word. It is never on the stage itself.
class ErrorManage : public MsgBaseScene, public BaseLayer {
public:
    static ErrorManage* getInstance();

    /// In the middle of the current scene, or at the parent's origin.
    static void showErrorMsg(int code, Node* parent = nullptr, int touchPriority = CustomMessageBox::TopPriority);
    /// Also what leads to the world map elsewhere: for the map's own zones, which a new map would only ask for again,
    /// and for the title, where nothing has been loaded yet.
    static void showErrorHere(int code, Node* parent = nullptr, int touchPriority = CustomMessageBox::TopPriority);
    /// Only says it. A lesson goes on beneath the message.
    static void tell(int code, Node* parent = nullptr, int touchPriority = CustomMessageBox::TopPriority);
    /// Shows how a request has ended, unless that is well. True when it has failed.
    static bool reportError(int code);
    /// For about a second and a half; while one stands others are dropped.
    static void showMsg(const std::string& text, Node* parent = nullptr);
    void showMsgEnd() { toastShowing = false; }

    void callMeBack() override;

private:
    ErrorManage() = default;
    void show(const std::string& text, Node* parent);

    static int nErrorCode;
    inline static Weak<CustomMessageBox> lastBox;
    bool toastShowing = false;
};
