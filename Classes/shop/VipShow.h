#pragma once

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;
class Label;
class StrokeLabel;

/// What each VIP level brings, a page for each. Opens on the one that the player could reach next.
class VipShow : public BasicPopLayer {
public:
    explicit VipShow(int touchPriority) { this->touchPriority = touchPriority; }

    void onEnter() override;

private:
    void addButtons();
    void createScrollView();
    void showPage(int page);
    void menuCallBack(Node* arrow);
    void close() { exitAction(this); }

    Ref<Dictionary> texts;
    int m_page = 1;
    StrokeLabel* title = nullptr;
    Label* content = nullptr;
    CustomMenuItem* leftArrow = nullptr;
    CustomMenuItem* rightArrow = nullptr;
};
