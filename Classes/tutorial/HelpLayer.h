#pragma once

#include <functional>

#include "frame/screens/BasicPopLayer.h"

/// The pictures that explain the game, six small ones to a page. A tap makes one fill the screen, the next one puts it
/// back.
class HelpLayer : public BasicPopLayer {
public:
    void onEnter() override;

private:
    void getPage(int page);
    void menuCallback(Node* item);
    void enlarge(Node* item);

    int page = 1;
    int pageCount = 0;
    Layer* labelLayer = nullptr;
    CustomMenu* entriesMenu = nullptr;
};

/// Unseen over the browser while a picture is large: holds every touch, and calls back at the first one that ends after
/// the picture has grown.
class LookImage : public BasicPopLayer {
public:
    explicit LookImage(std::function<void()> callback);

    void onEnter() override;
    void onTouchEnded(Touch*) override;

private:
    void waitShow() { ready = true; }

    std::function<void()> callback;
    bool ready = false;
};
