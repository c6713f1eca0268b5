/*
 * Draws the world with a marker for each theatre and one for the boss, all in one menu and told
 * apart by tag. A single callback sends the map where the tag says and then closes the layer,
 * whichever button it was. Closing is an animation that removes the layer at its end.
 */
#include "world/LittleMap.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"
#include "world/WorldLayer.h"

namespace {

constexpr float CloseSeconds = 0.3f;

}  // namespace

LittleMap::LittleMap() : WorldPopLayer(-150, Over::Map) {}

void LittleMap::onEnter() {
    WorldPopLayer::onEnter();
    addImageSprite(this, "world/bigmap.png", {0, 0}, 1, true);
    menu = addPopupMenu();
    menu->addChild(createPngPressItem(this, "common/close", &LittleMap::menuCallBack, {460, 260}), 2, Close);
    // The number of the theatre becomes the tag, from 0 up, which is why Close and Boss are
    // negative.
    for (int theatre = 0; theatre < WorldLayer::TheatreCount; ++theatre) {
        const Point point = addMarker(intToString(theatre), theatre, "world/fontfight.png", 80);
        addCenteredStrokeLabel(this, getZoneName(theatre), Color::White, 24, point - Point(0, 56), 30);
    }
    addMarker("boss", Boss, "world/fontboss.png", 60);
}

Point LittleMap::addMarker(const std::string& place, int tag, const std::string& word, float wordY) {
    // The places come from the texts: theatre 0 reads mapx0 and mapy0, the boss mapxboss and
    // mapyboss. A new theatre needs both.
    const Point point(float(stringToInt(getText("mapx" + place))), float(stringToInt(getText("mapy" + place))));
    Node* marker = createPngPressItem(this, "world/enchantment", &LittleMap::menuCallBack, point);
    marker->setScale(0.6f);
    menu->addChild(marker, 2, tag);

    auto* glow = new Effects;
    glow->initEffect("zone", 128, 128);
    marker->addChild(glow, 1);
    glow->RunActionByPoint(0);
    // Measured in the marker's own units, which its scale of 0.6 shrinks: a wordY of 80 shows as
    // 48.
    addImageSprite(marker, word, {128, wordY}, 2, false);
    return point;
}

void LittleMap::menuCallBack(Node* item) {
    const int tag = item->getTag();
    WorldLayer* map = getMap();
    if (map && tag == Boss) {
        logEvent("zone", "bosslook");
        map->bossData();
    } else if (map && tag != Close) {
        map->ShowTheater(tag, WorldLayer::ThatTheatre);
        logEvent("zone", "mapshow_" + intToString(tag));
    }
    // Also reached by Close, and without a map, where nothing else happens.
    closeMap();
}

void LittleMap::closeMap() {
    if (WorldLayer* map = getMap()) map->schedule(&WorldLayer::DelayTimerDialog, WorldLayer::AdvisorPause);
    // Set before the animation, so that no further tap is taken while the layer shrinks.
    closed = true;
    setClosedToTouches(true);
    RemoveShader();
    // It may still be growing.
    stopAllActions();
    runAction(Action::sequence({
        Action::together({Action::moveTo(CloseSeconds, {-380, -260}), Action::scaleTo(CloseSeconds, 0.05f)}),
        Action::removeSelf(),
    }));
}
