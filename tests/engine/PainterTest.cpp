/*
 * Checks drawing by counting calls to the hardware and by reading pixels back after a step.
 * Counter nodes tell how many calls had been made when their turn came, so their place in the
 * order of adding matters. Textures painted through RenderTexture have to look like what is drawn
 * directly, keep to their own area and go out together. The last test follows clipping through
 * nested nodes.
 */
#include "engine/draw/Painter.h"

#include "engine/DrawTest.h"
#include "engine/draw/Shapes.h"

namespace {

/// Draws nothing, and remembers how often the hardware has been called before it.
class Counter : public Node {
public:
    void draw(Painter& painter) override { calls = painter.getCallCount(); }
    int calls = 0;
};

class PainterTest : public DrawTest {};

TEST_F(PainterTest, NeighboursOfOneTextureGoOutTogether) {
    Ref<Texture> red = plain(8, {255, 0, 0});
    Ref<Texture> blue = plain(8, {0, 0, 255});
    for (int i = 0; i < 100; ++i) add(Sprite::create(red), {float(10 + i * 9), 100})->setRotation(float(i));
    Counter* alike = add(make<Counter>(), {});
    // The textures alternate, so each sprite needs its own call: 1 + 10 = 11.
    for (int i = 0; i < 10; ++i) add(Sprite::create(i % 2 ? red : blue), {float(10 + i * 9), 200});
    Counter* mixed = add(make<Counter>(), {});
    // The texture is the last one again, but another blend ends the batch: one more call for all
    // ten makes 12.
    for (int i = 0; i < 10; ++i) add(Sprite::create(red), {float(10 + i * 9), 300})->setBlend(Blend::Additive);
    // Spans -54 to -46, left of the screen. Its blend differs from that before it, so drawing it
    // would cost a 13th call.
    add(Sprite::create(red), {-50, 100});
    Counter* blended = add(make<Counter>(), {});
    step();
    EXPECT_EQ(alike->calls, 1);
    EXPECT_EQ(mixed->calls, 11);
    EXPECT_EQ(blended->calls, 12) << "what nobody can see costs nothing";
}

TEST_F(PainterTest, Blends) {
    const Color ground(100, 50, 0);
    add(ColorLayer::create(ground, 255, {1136, 640}), {});
    // Normal mixes by alpha: 200 * 128/255 + 100 * 127/255 is about 150, and opacity 128 does the
    // same as alpha 128. Tint multiplies: 200 * 128/255 is about 100. Additive keeps the ground:
    // 100 + 200 stops at 255, and with alpha 128 it is 100 + 100 = 200.
    struct {
        const char* what;
        Color color;
        int alpha;
        Blend blend;
        int opacity;
        Color tint;
        Color expected;
    } cases[] = {
        {"opaque", {200, 100, 40}, 255, Blend::Normal, 255, Color::White, {200, 100, 40}},
        {"half transparent", {200, 100, 40}, 128, Blend::Normal, 255, Color::White, {150, 75, 20}},
        {"half faded", {200, 100, 40}, 255, Blend::Normal, 128, Color::White, {150, 75, 20}},
        {"tinted", {200, 100, 40}, 255, Blend::Normal, 255, {128, 255, 0}, {100, 100, 0}},
        {"light", {200, 100, 40}, 255, Blend::Additive, 255, Color::White, {255, 150, 40}},
        {"half light", {200, 100, 40}, 128, Blend::Additive, 255, Color::White, {200, 100, 20}},
    };
    float x = 50;
    for (const auto& each : cases) {
        Sprite* sprite = add(Sprite::create(plain(20, each.color, each.alpha)), {x, 100});
        // Drawn into a texture first, it has to look the same.
        Ref<Sprite> stamp = Sprite::create(plain(20, each.color, each.alpha));
        // The texture's origin is its lower left corner, so the picture now fills it exactly.
        stamp->setAnchor({0, 0});
        Sprite* painted =
            add(Sprite::create(RenderTexture::create({20, 20}, [=](Painter& p) { stamp->visit(p); })), {x, 200});
        // These go to the outer sprite only; the stamp stays plain, or they would count twice.
        for (Sprite* shown : {sprite, painted}) {
            shown->setColor(each.tint);
            shown->setOpacity(each.opacity);
            shown->setBlend(each.blend);
        }
        x += 50;
    }
    step();
    x = 50;
    for (const auto& each : cases) {
        expectPixel({x, 100}, each.expected, each.what);
        expectPixel({x, 200}, each.expected, std::string(each.what) + ", painted");
        x += 50;
    }
}

TEST_F(PainterTest, AddsAlphaInAnEmptyTexture) {
    add(ColorLayer::create(Color::White, 255, {1136, 640}), {});
    Ref<Sprite> outline = Sprite::create(plain(20, Color::Black, 100));
    outline->setAnchor({0, 0});
    outline->setBlend(Blend::Additive);
    add(Sprite::create(RenderTexture::create({20, 20},
                                             [=](Painter& painter) {
                                                 // Alpha adds up: 3 * 100 is over 255, so the texture
                                                 // ends up opaque. Black adds no colour, so only this
                                                 // alpha can cover the white ground.
                                                 for (int i = 0; i < 3; ++i) outline->visit(painter);
                                             })),
        {50, 50});
    step();
    expectPixel({50, 50}, Color::Black, "black stamps vanish");
}

/// As the game's outlined texts: painted once, with hard edges, of all sizes, coming and going.
TEST_F(PainterTest, SmallPaintedTexturesKeepOutOfEachOthersWay) {
    std::vector<Sprite*> shown;
    // Each channel lies between 50 and 249, so a black hole cannot pass for any of these colours.
    auto colorOf = [](int number) { return Color(50 + number * 37 % 200, 50 + number * 71 % 200, 50 + number % 200); };
    auto addPainted = [&](int number, Point place) {
        // Widths run from 10 to 54 and heights from 8 to 24, so the sprites do not overlap on the
        // grid of 54 by 30 below.
        Size size(float(10 + number * 7 % 45), float(8 + number * 5 % 17));
        Color color = colorOf(number);
        // Paints far beyond the texture's edges: what is not cut off there could spoil a
        // neighbour.
        RenderTexture* texture =
            RenderTexture::create(size, [=](Painter& painter) { painter.drawRect(Rect(-5, -5, 500, 500), color); });
        texture->setNearest(true);
        shown.push_back(add(Sprite::create(texture), place));
        shown.back()->setTag(number);
    };
    auto expectAll = [&] {
        step();
        for (Sprite* sprite : shown) {
            // One point inside the upper right corner; its negative gives the lower left.
            Point corner = Point(sprite->getSize().width, sprite->getSize().height) * 0.5f - Point(1, 1);
            for (Point place : {corner, -corner})
                expectPixel(sprite->getPosition() + place, colorOf(sprite->getTag()), std::to_string(sprite->getTag()));
        }
    };
    for (int i = 0; i < 200; ++i) addPainted(i, {float(50 + i % 20 * 54), float(50 + i / 20 * 30)});
    Counter* counter = add(make<Counter>(), {});
    expectAll();
    EXPECT_EQ(counter->calls, 1) << "neighbours go out together";

    // Replaces the 100 sprites of even number. The last entry fills the gap and the new one goes
    // to the end, so slot i still holds number i when its turn comes, and the count stays 200.
    for (int i = 0; i < 200; i += 2) {
        Point place = shown[i]->getPosition();
        shown[i]->removeFromParent();
        std::swap(shown[i], shown.back());
        shown.pop_back();
        addPainted(1000 + i * 3, place);
        if (i % 20 == 0) step();
    }
    expectAll();

    Ref<Sprite> inner = shown[7];
    inner->removeFromParent();
    inner->setPosition(30, 20);
    RenderTexture* outer = RenderTexture::create({60, 40}, [=](Painter& painter) { inner->visit(painter); });
    outer->setNearest(true);
    add(Sprite::create(outer), {600, 500});
    step();
    expectPixel({600, 500}, colorOf(inner->getTag()), "painted within another");
    // Inside the outer texture, which spans 570 to 630, but outside the inner sprite, which is 14
    // wide and spans 593 to 607.
    expectPixel({572, 500}, Color::Black);
}

TEST_F(PainterTest, ClipsExactlyAndNests) {
    ClipNode* outer = add(ClipNode::create({100, 100}), {150, 150});
    ClipNode* inner = ClipNode::create({100, 100});
    inner->setPosition(100, 100);
    outer->addChild(inner);
    inner->addChild(ColorLayer::create({255, 0, 0}, 255, {500, 500}));
    Node* beside = ColorLayer::create({0, 255, 0}, 255, {500, 10});
    outer->addChild(beside);
    add(ColorLayer::create({0, 0, 255}, 255, {10, 10}), {300, 300});
    step();
    // Outer covers 100 to 200 and inner 150 to 250, so red shows only from 150 to 200: the point
    // 201, 199 lies in inner but outside outer. The green strip is not bound by inner yet ends at
    // 200, and blue, drawn later, is no longer clipped.
    struct {
        Point place;
        Color color;
    } cases[] = {{{151, 151}, {255, 0, 0}},  {{199, 199}, {255, 0, 0}},  {{149, 149}, Color::Black},
                 {{201, 199}, Color::Black}, {{199, 201}, Color::Black}, {{101, 101}, {0, 255, 0}},
                 {{201, 101}, Color::Black}, {{305, 305}, {0, 0, 255}}};
    for (const auto& each : cases) expectPixel(each.place, each.color);
}

}  // namespace
