#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// A page of text, such as the rules of a game mode: a title over lines that scroll where they need more room.
class RuleShow : public BasicPopLayer {
public:
    RuleShow(std::string title, std::string content);

    void onEnter() override;

private:
    void createScrollView();
    void menuCancelCallback() { exitAction(this); }

    std::string title;
    std::string content;
};
