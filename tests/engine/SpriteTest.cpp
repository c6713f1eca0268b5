/*
 * Draws small four-coloured pictures and reads one pixel from each quarter to see which part of a
 * texture appears where. quarters() makes the picture and expectQuarters() compares the corners
 * around a node's middle, so both rely on the same order of colours and on a size of 20 by 20.
 * Black stands for places where nothing was drawn. What needs no pixels, such as sizes, colours
 * and scales, is asked of the sprite directly.
 */
#include "engine/draw/Sprite.h"

#include "engine/DrawTest.h"
#include "engine/draw/Shapes.h"

namespace {

const Color Red(255, 0, 0), Green(0, 255, 0), Blue(0, 0, 255), Yellow(255, 255, 0);

/// Red and green above, blue and yellow below; ten points each.
Texture* quarters() {
    // Rows are given from the top down, so y < 10 is the upper half, although y grows upwards on
    // the stage.
    std::vector<uint8_t> pixels;
    for (int y = 0; y < 20; ++y) {
        for (int x = 0; x < 20; ++x) {
            Color color = y < 10 ? (x < 10 ? Red : Green) : (x < 10 ? Blue : Yellow);
            pixels.insert(pixels.end(), {color.r, color.g, color.b, 255});
        }
    }
    return Texture::fromPixels(20, 20, pixels);
}

class SpriteTest : public DrawTest {
protected:
    /// The colours around a node's middle: upper left, upper right, lower left, lower right.
    static void expectQuarters(Node* node, const std::vector<Color>& colors, const std::string& what) {
        // Five points off the middle is the centre of a ten-point quarter, away from edges where
        // colours could blend. The node has to be anchored in its middle.
        Point center = node->getPosition();
        int i = 0;
        for (Point corner : {Point(-5, 5), Point(5, 5), Point(-5, -5), Point(5, -5)})
            expectPixel(center + corner, colors[i++], what);
    }
};

TEST_F(SpriteTest, ShowsItsPartMirroredOrTurned) {
    Ref<Texture> texture = quarters();
    Sprite* whole = add(Sprite::create(texture), {100, 100});
    Sprite* mirrored = add(Sprite::create(texture), {200, 100});
    mirrored->setFlippedX(true);
    Sprite* upsideDown = add(Sprite::create(texture), {300, 100});
    upsideDown->setFlippedY(true);
    Sprite* turned = add(Sprite::create(texture), {400, 100});
    // Clockwise: red goes from the upper left to the upper right, and blue comes up from the lower
    // left.
    turned->setRotation(90);
    // The part starts at the texture's middle and reaches 10 pixels beyond it to the right and
    // below. Its upper left quarter is the yellow one; the other three have no pixels to show.
    Sprite* beyond = add(Sprite::create(texture, Rect(10, 10, 20, 20)), {500, 100});
    Sprite* outside = add(Sprite::create(texture, Rect(-468, -281, 937, 562)), {600, 300});
    step();
    expectQuarters(whole, {Red, Green, Blue, Yellow}, "whole");
    expectQuarters(mirrored, {Green, Red, Yellow, Blue}, "mirrored");
    expectQuarters(upsideDown, {Blue, Yellow, Red, Green}, "upside down");
    expectQuarters(turned, {Blue, Red, Yellow, Green}, "turned");
    expectQuarters(beyond, {Yellow, Color::Black, Color::Black, Color::Black}, "partly outside");
    EXPECT_EQ(outside->getSize(), Size(937, 562));
}

TEST_F(SpriteTest, TakesAnotherPicture) {
    Sprite* sprite = add(Sprite::create(), {100, 100});
    EXPECT_TRUE(sprite->isEmpty());
    sprite->setScale(2);
    sprite->setColor(Red);
    // A new picture resets the colour to white but leaves the scale; showFrame() below leaves the
    // colour as well.
    sprite->setPicture("cards/card.png");
    EXPECT_EQ(sprite->getSize(), textures::getSize("cards/card.png"));
    EXPECT_EQ(sprite->getPath(), "cards/card.png");
    EXPECT_EQ(sprite->getColor(), Color::White);
    EXPECT_EQ(sprite->getScale(), 2);
    sprite->setColor(Red);
    sprite->showFrame(quarters(), Rect(0, 0, 20, 20));
    EXPECT_EQ(sprite->getColor(), Red) << "a frame changes the picture alone";
}

TEST_F(SpriteTest, ProgressBarShowsItsShare) {
    // The bar grows from its midpoint: x = 0 at 50 percent shows the left half, x = 1 the right
    // one. A flipped picture is mirrored before it is cut, so its left half shows green and
    // yellow. 300 shows as much as 100 would, and -5 shows nothing.
    struct {
        float percentage;
        Point midpoint;
        bool flipped;
        std::vector<Color> colors;
    } cases[] = {
        {50, {0, 0}, false, {Red, Color::Black, Blue, Color::Black}},
        {50, {1, 0}, false, {Color::Black, Green, Color::Black, Yellow}},
        {50, {0, 0}, true, {Green, Color::Black, Yellow, Color::Black}},
        {300, {0, 0}, false, {Red, Green, Blue, Yellow}},
        {-5, {0, 0}, false, {Color::Black, Color::Black, Color::Black, Color::Black}},
    };
    std::vector<Node*> bars;
    for (const auto& each : cases) {
        Sprite* picture = Sprite::create(quarters());
        picture->setFlippedX(each.flipped);
        ProgressBar* bar = add(ProgressBar::create(picture), {float(50 + bars.size() * 50), 100});
        bar->setMidpoint(each.midpoint);
        bar->setPercentage(each.percentage);
        bars.push_back(bar);
    }
    step();
    for (size_t i = 0; i < bars.size(); ++i) expectQuarters(bars[i], cases[i].colors, "bar " + std::to_string(i));
}

}  // namespace
