/*
 * Builds the settings pop-up and carries out each tap on it. `onEnter` makes the background and
 * the menu first, because `createRow` hangs its picture on the one and its two buttons on the
 * other. The row number ties the parts together: it picks the key, the state, the mark and the
 * height on the screen, so `Row`, `keys` and the states in `isOn` must keep the same order. A tap
 * runs through `choose`, which moves the mark, changes the running game by `apply` and stores the
 * choice.
 */
#include "login/Setup.h"

#include "data/SetupBase.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

enum Button { Return = 1, Open, Close };

/// Of each row: the name of its title in the texts, and of its setting on this device.
constexpr const char* keys[] = {"music", "effect", "help"};

/// The pop-up stands in the middle of the screen; its things are laid out from the lower left corner.
constexpr Point Corner{-568, -320};

// Upper edges, counted from the bottom of the background: rows 0, 1 and 2 start at 530, 370 and
// 210.
float topOf(int row) {
    return 530 - 160 * float(row);
}

bool isOn(int row) {
    const bool states[] = {SoundManager::getInstance()->musicOn, SoundManager::getInstance()->effectOn,
                           baseInfo.showHelpButton};
    return states[row];
}

}  // namespace

void Setup::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    background = Sprite::create("composite/bg.jpg");
    addChild(background, 0);
    menu = addPopupMenu(12);
    menu->setPosition(Corner);
    menu->addChild(createPngPressItem(this, "common/return", &Setup::close, {1088, 592}), 0, Return);

    const Dictionary* texts = Dictionary::fromFile("plist/composite.plist");
    addStrokeLabelAt(this, getDictText(texts, "setup"), Color::White, 52, {-556, 276}, 2);
    for (Row row : {Music, Effect, Help}) createRow(row, texts);
}

void Setup::createRow(Row row, const Dictionary* texts) {
    Sprite* picture = Sprite::create("composite/setuprow.png");
    picture->setAnchor({0, 1});
    picture->setPosition(80, topOf(row));
    background->addChild(picture);
    // `placeOf` reckons with this size, so it has to be set before the texts, buttons and mark are
    // placed.
    rowSize = picture->getSize();

    addText(getDictText(texts, keys[row]), {255, 255, 0}, 60, {rowSize.width - 745, placeOf(row, true).y});
    addChoice(row, true, getDictText(texts, "open"));
    addChoice(row, false, getDictText(texts, "close"));
    marks[row] = Sprite::create("composite/light.png");
    marks[row]->setPosition(Corner + placeOf(row, isOn(row)));
    addChild(marks[row], 13);
}

void Setup::addChoice(Row row, bool on, const std::string& caption) {
    CustomMenuItem* button = createPngMenuItem(this, "composite/dark", &Setup::choose, placeOf(row, on));
    button->itemId = keys[row];
    button->itemNumber = row;
    menu->addChild(button, 0, on ? Open : Close);
    addText(caption, Color::White, 40, placeOf(row, on));
}

// The picture starts at x 80 but `rowSize.width` is counted from 0, so the button for on stands
// 400 left of the picture's right edge and the one for off 180.
Point Setup::placeOf(int row, bool on) const {
    return {rowSize.width - (on ? 320 : 100), topOf(row) - rowSize.height / 2};
}

void Setup::addText(const std::string& text, Color color, int size, Point point) {
    addCenteredStrokeLabel(this, text, color, size, Corner + point, 14);
}

void Setup::choose(Node* button) {
    const Row row = Row(static_cast<CustomMenuItem*>(button)->itemNumber);
    const bool on = button->getTag() == Open;
    marks[row]->setPosition(Corner + placeOf(row, on));
    apply(row, on);
    SetupBase().setSetup(keys[row], on ? "1" : "0");
}

void Setup::apply(Row row, bool on) {
    SoundManager* sound = SoundManager::getInstance();
    if (row == Help) baseInfo.showHelpButton = on;
    if (row == Effect) sound->effectOn = on;
    // Only music has to be started or stopped here; for the other rows the flag is all that
    // changes.
    if (row != Music) return;
    sound->musicOn = on;
    if (on)
        sound->playMusic("audio/city/01.mp3", true);
    else
        sound->stopMusic();
}
