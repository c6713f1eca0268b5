#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class CursorTextField;

/// Asks for a line of text: OK hands it to `callMeBack(std::string)`, closing says nothing.
class CustomInputBox : public BasicPopLayer {
public:
    /// The subtitle may be empty.
    CustomInputBox(std::string title, std::string subtitle, bool allowEmpty, int touchPriority = QuestionPriority);

    Weak<Listener<std::string>> m_delegate;
    /// Off for an opener that checks the text first and closes the box itself.
    bool m_closeOnConfirm = true;

    void onEnter() override;
    void okMenuItemCallback();
    void cancelMenuItemCallback() { exitAction(this); }

private:
    void addField();

    std::string m_title;
    std::string m_subtitle;
    bool m_allowEmpty;
    CursorTextField* m_textField = nullptr;
};
