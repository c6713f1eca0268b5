/*
 * Gives tests a hidden screen to draw on and a way to look at single pixels. The constructor opens
 * it at the director's design size and sends log lines to the fixture; tests then put nodes into
 * the scene with add(), step it, and compare pixels afterwards. The destructor closes the screen
 * and takes the log back.
 */
#pragma once

#include <cstdlib>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "support/Folders.h"
#include "support/StageTest.h"

/// An empty scene that is really drawn, without a display: one pixel a point. Lines of the log are kept.
class DrawTest : public StageTest {
protected:
    DrawTest() {
        // SDL reads this when its video starts, so it has to be set before screen::open().
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        files::setAssetFolder(AssetFolder);
        setLogOutput([this](const std::string& line) { lines.push_back(line); });
        Size area = Director::get().getDesignSize();
        if (!screen::open("test", int(area.width), int(area.height))) ADD_FAILURE() << "nothing can be drawn";
    }
    ~DrawTest() override {
        screen::close();
        // The callback holds this fixture's address and must not outlive it.
        setLogOutput(nullptr);
    }

    template <class T>
    T* add(T* node, Point place) {
        node->setPosition(place);
        scene->addChild(node);
        return node;
    }

    /// A picture of one colour.
    static Texture* plain(int size, Color color, int alpha = 255) {
        std::vector<uint8_t> pixels;
        for (int i = 0; i < size * size; ++i)
            for (int part : {int(color.r), int(color.g), int(color.b), alpha}) pixels.push_back(uint8_t(part));
        return Texture::fromPixels(size, size, pixels);
    }

    static void expectPixel(Point place, Color expected, const std::string& what = "") {
        Color seen = screen::getPixel(place);
        // Leaves room for rounding in blending: 150 passes as 148 to 152. Alpha is not compared.
        auto near = [](int a, int b) { return std::abs(a - b) <= 2; };
        EXPECT_TRUE(near(seen.r, expected.r) && near(seen.g, expected.g) && near(seen.b, expected.b))
            << what << " at " << place.x << ", " << place.y << ": " << int(seen.r) << " " << int(seen.g) << " "
            << int(seen.b) << " instead of " << int(expected.r) << " " << int(expected.g) << " " << int(expected.b);
    }

    std::vector<std::string> lines;
};
