/*
 * Checks how pictures get their size, load, fail and leave the store of textures. Sizes are known
 * without a window, while the pixels are needed when a picture is first drawn, so a damaged file
 * shows itself only then. The tests with a window count the logged lines to see that a fault is
 * told once and not in each frame. Loading in the background answers through a callback during
 * later frames.
 */
#include "engine/draw/Texture.h"

#include <algorithm>
#include <fstream>
#include <thread>

#include "engine/DrawTest.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"
#include "support/Folders.h"

namespace {

/// A picture whose first bytes are sound and whose rest is lost.
std::string makeCutPicture() {
    // A PNG names its size at its very start, so 200 bytes are enough for getSize() but not for
    // the whole picture.
    std::string content = files::read("cards/card.png").value();
    std::string path = testing::TempDir() + "cut.png";
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before its path is returned.
    std::ofstream(path, std::ios::binary) << content.substr(0, 200);
    return path;
}

std::string makeNoPicture() {
    std::string path = testing::TempDir() + "text.png";
    std::ofstream(path) << "this is no picture";
    return path;
}

TEST(TextureSizeTest, KnowsSizesWithoutAScreen) {
    // No fixture has prepared the engine here, so the test names the asset folder itself.
    files::setAssetFolder(AssetFolder);
    EXPECT_EQ(textures::getSize("bg/arena.jpg"), Size(1136, 640));
    EXPECT_EQ(textures::getSize("cards/blankcard.png"), Size(480, 640));
    EXPECT_EQ(Sprite::create("bg/arena.jpg")->getSize(), Size(1136, 640));
    // FAIL() in the painter proves that asking for the size paints nothing. A texture without
    // width, as in the next case, is not made at all.
    EXPECT_EQ(RenderTexture::create({40.5f, 20}, [](Painter&) { FAIL(); })->getSize(), Size(40.5f, 20));
    EXPECT_EQ(RenderTexture::create({0, 20}, [](Painter&) {}), nullptr);
}

class TextureTest : public DrawTest {};

TEST_F(TextureTest, SaysOnceWhatIsMissingAndGoesOn) {
    EXPECT_EQ(textures::getSize("no/such.png"), Size());
    EXPECT_TRUE(lines.empty()) << "asking is silent";

    // A missing file, a path without text, a folder and a file of another kind all end as an empty
    // sprite and one line.
    for (const std::string& path : {std::string("no/such.png"), std::string(), std::string("cards"), makeNoPicture()}) {
        lines.clear();
        Sprite* sprite = add(Sprite::create(path), {100, 100});
        EXPECT_TRUE(sprite->isEmpty()) << path;
        EXPECT_EQ(sprite->getSize(), Size()) << path;
        ASSERT_EQ(lines.size(), 1u) << path;
        EXPECT_NE(lines[0].find(path), std::string::npos) << lines[0];
        step(2);
        EXPECT_EQ(lines.size(), 1u) << path;
    }

    lines.clear();
    Sprite* cut = add(Sprite::create(makeCutPicture()), {100, 100});
    // The sprite has its full size and no line has been needed yet; the fault comes up while
    // drawing and is told once in three frames.
    EXPECT_EQ(cut->getSize(), textures::getSize("cards/card.png"));
    step(3);
    EXPECT_EQ(lines.size(), 1u) << "found when it is first seen";
}

TEST_F(TextureTest, KeepsAGreyPictureWithATransparentShadeGrey) {
    // Two pixels: white, which is transparent, and grey.
    constexpr char content[] =
        "\211PNG\15\12\32\12\0\0\0\15IHDR\0\0\0\2\0\0\0\1\10\0\0\0\0\321I V\0\0\0\2tRNS\0\377[\221\42\265"
        "\0\0\0\13IDATx\332c\370\337\0\0\2\201\1\200\312MX\33\0\0\0\0IEND\256B`\202";
    const std::string path = testing::TempDir() + "grey.png";
    // write() with a length is needed because the content holds zero bytes, at which << would
    // stop. The 1 taken off is the zero that ends the literal.
    std::ofstream(path, std::ios::binary).write(content, sizeof content - 1);
    add(Sprite::create(path), {100, 100})->setScale(40);
    // Two pixels enlarged 40 times reach from x = 60 to 140. Both places read are close to the
    // outer ends, far from the middle, where enlarging could blend the two.
    step();
    expectPixel({62, 100}, Color::Black);
    expectPixel({138, 100}, {128, 128, 128});
}

TEST_F(TextureTest, LoadsInTheBackground) {
    for (bool drawn : {true, false}) {
        if (!drawn) screen::close();
        // Empties the store, or the second round would find the card that the first one loaded.
        textures::removeAll();
        std::vector<std::string> answers;
        auto ask = [&](const std::string& path) {
            // The path is copied because the callback runs after ask() has returned.
            textures::load(path, [&answers, path](Texture* texture) {
                answers.push_back(path + (texture ? " " + texture->getPath() : " none"));
            });
        };
        ask("cards/card.png");
        ask("cards/card.png");
        ask("no/such.png");
        EXPECT_TRUE(answers.empty()) << "never within the request";
        // Answers come while frames pass; the short sleep gives the loading time, and 300 frames
        // are the limit if an answer stays out.
        EXPECT_TRUE(stage::stepUntil(
            [&] {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                return answers.size() == 3;
            },
            300));
        // The order of the answers is not part of the promise. Two requests for one picture get
        // two answers.
        std::ranges::sort(answers);
        EXPECT_EQ(answers, (std::vector<std::string>{"cards/card.png cards/card.png", "cards/card.png cards/card.png",
                                                     "no/such.png none"}));
        EXPECT_TRUE(textures::find("cards/card.png"));
        ask("cards/card.png");
        step();
        EXPECT_EQ(answers.size(), 4u) << "known already";
    }
}

TEST_F(TextureTest, RemovingHarmsNobody) {
    Sprite* shown = add(Sprite::create("bg/arena.jpg"), {568, 320});
    // Nobody keeps this texture, so removeUnused() takes it and leaves the arena, which the sprite
    // holds.
    textures::get("cards/card.png");
    step();
    Color before = screen::getPixel({568, 320});
    textures::removeUnused();
    EXPECT_TRUE(textures::find("bg/arena.jpg"));
    EXPECT_FALSE(textures::find("cards/card.png"));
    // Takes the texture out of the store even though it is in use. The sprite's own hold keeps it
    // alive, so the same pixel is drawn afterwards.
    textures::remove("bg/arena.jpg");
    EXPECT_FALSE(textures::find("bg/arena.jpg"));
    step();
    expectPixel({568, 320}, before);
    EXPECT_FALSE(shown->isEmpty());
}

}  // namespace
