#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// The rules of a game mode: a title over a long text that scrolls.
class RuleShow : public BasicPopLayer {
public:
    /// The text area is `lineCount` lines of 20 points high.
    RuleShow(std::string title, std::string content, int lineCount);

    void onEnter() override;

private:
    void createScrollView();
    void menuCancelCallback() { exitAction(this); }

    std::string title;
    std::string content;
    int lineCount;
};
