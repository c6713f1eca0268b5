#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

/// Shows a text until the player closes it.
class CustomMessageBox : public BasicPopLayer {
public:
    /// Over all dialogs but the rules and the recharge page.
    static constexpr int TopPriority = -231;

    explicit CustomMessageBox(std::string text, int touchPriority = TopPriority);

    /// Hears that the message was read; may be none.
    Weak<MsgBaseScene> m_delegate;

    void onEnter() override;
    void onExit() override;
    void okMenuItemCallback();

private:
    std::string m_text;
};

/// Asks a question: OK calls `callMeBack` on the opener, closing it `callMeBack2`.
class CustomConfirmBox : public BasicPopLayer {
public:
    explicit CustomConfirmBox(std::string text, int touchPriority = QuestionPriority);

    Weak<MsgBaseScene> m_delegate;

    void onEnter() override;
    void okMenuItemCallback();
    void cancelMenuItemCallback();

private:
    std::string m_text;
};
