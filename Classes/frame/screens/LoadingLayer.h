#pragma once

#include <string>
#include <vector>

#include "engine/stage/Layer.h"

class StrokeLabel;

/// A turning wheel over a dimmed screen.
void addWheel(Node* parent, int dimness);

/// Covers the screen while the game is busy, and takes every touch.
///
/// Over a request it stays invisible for almost a second, then shows a turning wheel, and leaves by itself after 12
/// seconds. With a list of pictures it loads them, shows how far it is, and leaves when all are there; the session
/// record's `imagesLoaded` is 1 from then on.
class LoadingLayer : public Layer {
public:
    explicit LoadingLayer(std::vector<std::string> files = {});

    /// The 12 seconds begin again.
    void startAnew();

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

private:
    void waitShow();
    void waitEnd();
    void imageLoad();

    std::vector<std::string> imageFiles;
    size_t loadedCount = 0;
    bool firstEntry = true;
    StrokeLabel* percentLabel = nullptr;
};

/// Invisible, and takes every touch while an animation must not be disturbed. One at most stands on the current scene.
class NoTouchLayer : public Layer {
public:
    NoTouchLayer() { coversStage = onlyWaits = true; }

    static void show();
    static void hide();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
};
