// What the world map shows only to be looked at: arrows on a theatre, a zone's backdrop and its panel.

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/FireParticle.h"
#include "world/WorldLayer.h"

namespace {

/// As `areaFlag`; all others are lands of fire.
enum Ground { Bridge = 3, Desert = 4 };

constexpr Color Red{203, 19, 21};
constexpr Point Panel{-448, -304};
// The panel's texts lie here, its bars 4 below and their borders 5 below, all above the foreground
// pieces at 2038.
constexpr int PanelZ = 2080;

// The anchor is a lower corner of the picture, so the point tells where that corner lies, and the
// piece grows inwards from the edge.
void addForeground(Node* zone, const std::string& name, Point point, Point anchor) {
    if (Sprite* piece = addImageSprite(zone, "world/bg/" + name + ".png", point, 2038, true)) piece->setAnchor(anchor);
}

float getPercent(long long part, long long whole) {
    // A whole of 0 or less gives 0 instead of a division by zero; 3 of 12 gives 25.
    return whole > 0 ? float(100.0 * double(part) / double(whole)) : 0;
}

}  // namespace

/// The more players fight in a theatre, the more arrows march to its zone.
void WorldLayer::panDuanAddArrow() {
    // Each fighter counts 30: 1 gives 30 and one arrow, 4 give 120 and two, 17 give 510 and three,
    // 34 give 1020 and all four. Without a current zone the count is 0, and the old arrows go.
    const long long activity = baseInfo.currentZoneId == 0 ? 0 : 30LL * getZone().number("fightuser_num");
    addArrow({activity > 0, activity > 100, activity > 500, activity > 1000});
}

void WorldLayer::addArrow(std::array<bool, 4> shown) {
    for (size_t i = 0; i < shown.size(); ++i) {
        Sprite*& arrow = theatreArrows[i];
        // The old arrow goes first and its field is set anew, to null if need be, so repeated
        // calls neither pile up arrows nor keep a pointer to a removed one.
        if (arrow) arrow->removeFromParent();
        arrow = shown[i] ? Sprite::create("world/arrow.png") : nullptr;
        if (!arrow) continue;
        auto read = [&](const char* what) {
            // For theatre 2 the first arrow reads "theatre2x1", "theatre2y1" and "theatre2rota1".
            return getNumber("theatre" + intToString(baseInfo.currentZoneId) + what + std::to_string(i + 1));
        };
        arrow->setPosition(read("x") - 200, read("y") - 10);
        arrow->setAnchor({0.5f, 1});
        arrow->setRotation(read("rota"));
        // Reads back the rotation just set, so it must come after it. Only a turn above 0 mirrors
        // the picture.
        arrow->setFlippedX(arrow->getRotation() > 0);
        arrow->setOpacity(0);
        // From invisible it fades in once, then swings between 255 and 96, so it never vanishes
        // again.
        arrow->runAction(
            Action::forever(Action::sequence({Action::fadeTo(1, 255), Action::wait(0.5f), Action::fadeTo(1, 96)})));
        mapLayer->addChild(arrow, 1);
    }
}

/// The heart of a zone, with all its decorations.
void WorldLayer::lZoneAddInfo() {
    addBackdrop("bg.jpg");
    if (areaFlag == Desert) {
        addForeground(zoneLayer, "desertbgitem1", {568, -320}, {1, 0});
    } else if (areaFlag == Bridge) {
        addForeground(zoneLayer, "bridgebgitem2", {568, -243}, {1, 0});
        addForeground(zoneLayer, "bridgebgitem1", {-568, -249.5f}, {0, 0});
    } else {
        addVolcanoFire();
        addFireSmoke();
        addForeground(zoneLayer, "firebgitem1", {-568, -320}, {0, 0});
    }
}

/// The plain land beside it. Who walks to the left may find back.
void WorldLayer::lZoneAddInfo(bool right, bool mirrored) {
    // Only an unmirrored step to the left can lead back to the heart, when the random number is
    // above 0.5. That overload adds its own backdrop, hence the return.
    if (!right && !mirrored && randomFloat() > 0.5f) return lZoneAddInfo();
    addBackdrop("bg2.jpg");
    backdrop->setFlippedX(mirrored);
}

void WorldLayer::addBackdrop(const std::string& ending) {
    // The ground's name and the ending make the file name: "desert" and "bg2.jpg" give
    // "desertbg2.jpg".
    const std::string ground = areaFlag == Desert ? "desert" : areaFlag == Bridge ? "bridge" : "fire";
    backdrop = addImageSprite(zoneLayer, "world/bg/" + ground + ending, {0, 0}, 0, true);
    // An empty sprite stands in for a missing picture, so the backdrop can be tagged here and
    // flipped by the caller without a null check.
    if (!backdrop) zoneLayer->addChild(backdrop = Sprite::create());
    backdrop->setTag(11);
}

void WorldLayer::addVolcanoFire() {
    Particles* fire = FireParticle::create("particleplist/fireflow.plist");
    if (!fire) return;
    // These values replace those loaded from the plist. Sizes spread from 4 to 132, which the
    // scale of 0.3 brings down to about 1 to 40.
    fire->startSize = 68;
    fire->startSizeVariance = 64;
    fire->speedVariance = 5;
    fire->lifeVariance = 0.3f;
    fire->gravity = {0, 300};
    fire->positionVariance = {10, 0};
    fire->setScale(0.3f);
    fire->setPosition(185, 179);
    zoneLayer->addChild(fire, 10);
}

void WorldLayer::addFireSmoke() {
    Particles* smoke = Particles::smoke(150);
    smoke->texture = textures::get("particleplist/fire.png");
    smoke->startSize = 20;
    smoke->positionVariance = {7, 0};
    smoke->setPosition(362, 209);
    zoneLayer->addChild(smoke, 10);
}

/// The theatre's name, and while its zone is open the demons and the time that are left.
void WorldLayer::addInfo() {
    const FieldMap& zone = getZone();
    const std::string name = getText("EZone" + intToString(baseInfo.currentZoneId));
    const long long toEnd = getSecondsTo(zone, "end_time");
    // With less than a second left there is nothing to measure, so the name stands alone, larger
    // and lower, without the bars.
    if (toEnd < 1) {
        addStrokeLabelAt(zoneLayer, name, Color::White, 38, Panel + Point(0, 32), PanelZ);
        return;
    }
    addStrokeLabelAt(zoneLayer, name, Color::White, 30, Panel + Point(0, 58), PanelZ);
    addBar("Demon", Red, "world/red.png", 25, getPercent(zone.number("left_count"), zone.number("demon_count")));
    // The time to the end less the time to the start is the zone's whole length, as the present
    // moment cancels out. With 600 seconds left and the start 1200 ago, 600 - (-1200) = 1800, so
    // the bar shows a third.
    addBar("Defense", {32, 126, 240}, "world/blue.png", 0, getPercent(toEnd, toEnd - getSecondsTo(zone, "start_time")));
}

void WorldLayer::addBar(const std::string& key, Color color, const std::string& picture, float y, float percent) {
    addStrokeLabelAt(zoneLayer, getText(key), color, 20, Panel + Point(0, y), PanelZ);
    const Point middle = Panel + Point(190, y);
    if (Sprite* border = addImageSprite(zoneLayer, "world/border.png", middle, PanelZ - 5, false))
        border->setScale(1.2f, 1);
    ProgressBar* bar = ProgressBar::create(picture);
    bar->setPosition(middle);
    // Stretched like its border, so that the two still match.
    bar->setScale(1.2f, 1);
    bar->setPercentage(percent);
    zoneLayer->addChild(bar, PanelZ - 4);
}

/// How many people still live in the theatre.
void WorldLayer::showNotice(Node* layer, int z, Point point) {
    Sprite* bubble = addImageSprite(layer, "world/messge.png", point, z, false);
    if (!bubble) return;
    // The bubble stands on the point with the middle of its lower edge; the labels below are
    // placed within the bubble and move with it.
    bubble->setAnchor({0.5f, 0});
    const FieldMap& info = enchantmentInfo;
    const Color color = getShareColor(info.number("population"), info.number("max_population"));
    const std::string count = info.text("population") + " / " + info.text("max_population");
    addCenteredStrokeLabel(bubble, getText("Population"), Color::White, 20, {152, 115}, 1);
    // Only this line holds numbers of varying length, so it alone is shrunk to fit a width of 280.
    shrinkToWidth(addCenteredStrokeLabel(bubble, getText("PopulationCount") + count, color, 20, {152, 73}, 1), 280);
    addCenteredStrokeLabel(bubble, getText("PopulationMessage"), color, 20, {152, 38}, 1);
}

/// Red below a fifth, yellow below a half, else green.
Color WorldLayer::getShareColor(int part, int whole) {
    const float percent = getPercent(part, whole);
    // The limits belong to the better colour: 19 of 100 is red, 20 yellow, 50 green. A whole of 0
    // counts as 0 percent and is red.
    return percent < 20 ? Red : percent < 50 ? Color(255, 255, 0) : Color(0, 255, 0);
}
