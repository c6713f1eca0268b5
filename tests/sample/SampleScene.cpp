/*
 * Builds one screen of pictures, texts and controls, then operates it by itself. The parts are
 * added back to front, with the background first, and play is scheduled for every half second. It
 * counts its calls and sends made-up touches and typing through the director and the keyboard, so
 * that a tap on the button ends in fadeCard, which needs the card stored by addPictures. The scene
 * is also the table's delegate and builds its rows on request.
 */
#include "SampleScene.h"

#include <cmath>

#include "engine/base/Sound.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Particles.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/text/Keyboard.h"

namespace {

constexpr const char* Font = "fz.ttf";

// Hands the node back with its own type, so that creating, placing and storing it fit in one
// expression. The position is in the parent's coordinates.
template <class T>
T* place(Node* parent, T* node, float x, float y) {
    node->setPosition(x, y);
    parent->addChild(node);
    return node;
}

/// As the game draws most of its texts: stamped around a circle, then once in the middle.
Sprite* outlined(const std::string& text, float fontSize, Color color, float radius = 2) {
    // The callback below copies this Ref, which keeps the label alive for as long as the callback
    // exists.
    Ref<Label> label = Label::create(text, Font, fontSize);
    // One radius of margin on each side makes room for the stamps: a radius of 3 gives a picture 6
    // wider and higher than the label.
    Size size(label->getSize().width + 2 * radius, label->getSize().height + 2 * radius);
    RenderTexture* texture = RenderTexture::create(size, [=](Painter& painter) {
        Point center(size.width / 2, size.height / 2);
        // Set at the start of each drawing, since the label is left with its final colour and
        // blend at the end of one.
        label->setColor(Color::Black);
        label->setBlend(Blend::Additive);
        for (int angle = 0; angle < 360; angle += 15) {
            float turn = angle * 3.14159265f / 180;
            label->setPosition(center + Point(std::sin(turn), std::cos(turn)) * radius);
            label->visit(painter);
        }
        label->setColor(color);
        label->setBlend(Blend::Normal);
        label->setPosition(center);
        label->visit(painter);
    });
    texture->setNearest(true);
    return Sprite::create(texture);
}

}  // namespace

SampleScene* SampleScene::create() {
    auto* scene = make<SampleScene>();
    scene->addPictures();
    scene->addTexts();
    scene->addControls();
    scene->schedule(&SampleScene::play, 0.5f);
    return scene;
}

void SampleScene::addPictures() {
    place(this, Sprite::create("bg/forestd.jpg"), 568, 320);

    card = place(this, Sprite::create("cards/card.png"), 150, 440);
    // Up by 12 and down by 12 again, so that the endless loop does not drift.
    card->runAction(Action::forever(Action::sequence({Action::moveBy(0.8f, {0, 12}), Action::moveBy(0.8f, {0, -12})})));
    Sprite* mirrored = place(this, Sprite::create("cards/card.png"), 330, 440);
    mirrored->setFlippedX(true);
    mirrored->setScale(0.8f);
    mirrored->setColor({255, 170, 170});
    mirrored->runAction(Action::forever(Action::rotateBy(10, 360)));

    std::vector<Ref<Texture>> steps;
    for (int i = 1; i <= 4; ++i)
        steps.push_back(textures::get("people/1/run/people/0000" + std::to_string(i) + ".png"));
    Sprite* runner = place(this, Sprite::create(steps[0]), 480, 420);
    runner->runAction(Action::animate(FrameAnimation::create(steps, 0.09f), Node::Forever));

    // Where create gives null, the effect is left out and the rest of the screen still appears.
    if (Particles* fire = Particles::create("particleplist/fireflow.plist")) place(this, fire, 60, 230);
    if (Particles* glow = Particles::create("particleplist/god.plist")) place(this, glow, 200, 250);
    place(this, Particles::smoke(60), 330, 230);
    addChild(Particles::rain());

    ProgressBar* bar = place(this, ProgressBar::create("common/btn4.png"), 480, 300);
    bar->runAction(Action::forever(Action::progress(2, 0, 100)));
}

void SampleScene::addTexts() {
    place(this, outlined("Velmora 维尔莫拉", 44, {255, 220, 120}, 3), 568, 600);
    place(this, ColorLayer::create({20, 20, 40}, 200, {330, 150}), 20, 20);
    float top = 150;
    for (float size : {12.f, 16.f, 20.f, 28.f}) {
        Label* plain = Label::create("Sharp 文字 " + std::to_string(int(size)), Font, size);
        // Anchored at the top left, both texts of a row hang from the same height. After size 12
        // the next row begins 19.2 lower, at 130.8.
        plain->setAnchor({0, 1});
        place(this, plain, 30, top);
        Sprite* framed = outlined("等级 15", size, Color::White);
        framed->setAnchor({0, 1});
        place(this, framed, 220, top);
        top -= size * 1.6f;
    }

    ClipNode* window = place(this, ClipNode::create({260, 30}), 510, 540);
    window->addChild(ColorLayer::create(Color::Black, 120, {260, 30}));
    Label* news =
        place(window, Label::create("News pass through here, 新闻 and end at the edge of the box", Font, 20), 130, 15);
    // The first move takes no time and puts the text back at x = 400; from there it travels to
    // -140 in six seconds, clipped by the window.
    news->runAction(Action::forever(Action::sequence({Action::moveTo(0, {400, 15}), Action::moveTo(6, {-140, 15})})));

    place(this,
          Label::create("A long text wraps inside its box and is cut off where it hangs over. 中文可以在任何地方换行,"
                        "没有空格也一样。 These words no longer fit.",
                        Font, 18, {240, 92}, Align::Left),
          490, 80);
}

void SampleScene::addControls() {
    MenuItem* button = MenuItem::create("button/btn.png", "button/btndown.png", this, &SampleScene::fadeCard);
    // As a child of the button the text is centred by the button's own size, wherever the menu
    // stands.
    place(button, outlined("Fade", 24, Color::White), button->getSize().width / 2, button->getSize().height / 2);
    Menu* menu = place(this, Menu::create({button}), 480, 200);
    menu->setTouchPriority(-1);

    field = place(this, EditBox::create({240, 44}, "common/input.png", Font, 22), 490, 155);
    field->setPlaceholder("Your name");

    // The backing has the table's place and size and is added before it, so it lies behind the
    // rows.
    place(this, ColorLayer::create(Color::Black, 110, {480, 500}), 640, 40);
    table = place(this, TableView::create(this, {480, 500}, 0), 640, 40);
}

int SampleScene::numberOfCellsInTableView() {
    return 50;
}

Size SampleScene::tableCellSizeForIndex(int row) {
    // Rows of 90 and 70 take turns; all 50 add up to 4000, eight times the height of the table.
    return {480, row % 2 ? 70.f : 90.f};
}

TableCell* SampleScene::tableCellAtIndex(TableView*, int row) {
    TableCell* cell = TableCell::create();
    cell->setSize(tableCellSizeForIndex(row));
    NineSlice* frame = NineSlice::create("common/groupcontain.png", {470, cell->getSize().height - 6});
    place(cell, frame, 240, cell->getSize().height / 2);
    place(cell, Sprite::create("common/hp.png"), 40, cell->getSize().height / 2);
    for (int i = 0; i < 10; ++i) {
        Sprite* text = outlined("Row " + std::to_string(row) + "." + std::to_string(i), 16, {200, 255, 200}, 1.5f);
        // Two lines of five: number 7 stands at x = 270 in the lower one.
        place(cell, text, 110 + i % 5 * 80, cell->getSize().height * (i < 5 ? 0.7f : 0.3f));
    }
    return cell;
}

void SampleScene::fadeCard() {
    sound::playEffect("audio/star/1.mp3");
    // Ends at full opacity, so the card is whole again for the next tap.
    card->runAction(Action::sequence({Action::fadeTo(0.4f, 60), Action::fadeTo(0.4f, 255)}));
}

void SampleScene::play() {
    // Counts from 1; after the fifth call nothing more is done.
    ++turn;
    if (turn == 1) tap({480, 200});
    if (turn == 2) {
        // The finger rises in ten moves of 23, from y = 100 to 330, over the table placed at 640,
        // 40.
        Ref<Touch> finger = Touch::create(1, {800, 100});
        Director::get().getTouches().began(finger);
        for (int i = 0; i < 10; ++i) {
            finger->moveTo(finger->getLocation() + Point(0, 23));
            Director::get().getTouches().moved(finger);
        }
        Director::get().getTouches().ended(finger);
    }
    // The field is a direct child of the scene, so its position serves as a touch point as it is.
    if (turn == 3) tap(field->getPosition());
    if (turn == 4) keyboard::type("维尔 Quinn");
    if (turn == 5) tap({480, 200});
}

void SampleScene::tap(Point place) {
    Ref<Touch> finger = Touch::create(1, place);
    Director::get().getTouches().began(finger);
    Director::get().getTouches().ended(finger);
}
