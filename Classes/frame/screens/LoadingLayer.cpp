/*
 * Puts up the wheel over a shade, for a request or for a list of pictures, and the invisible touch
 * blocker. On its first entry a cover without files starts two real-time timers, one to show the
 * wheel and one to leave. With files it shows the wheel at once and goes when the last load has
 * reported back. Both layers take touches from entering until leaving, and the blocker is found
 * again by its tag on the current scene.
 */
#include "frame/screens/LoadingLayer.h"

#include <map>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int FirstOfAll = -255;
constexpr float ShowAfter = 0.96f;
constexpr float LeaveAfter = 12;
constexpr int BlockerTag = 2010;

/// What is loaded ahead serves many scenes, so it stays when one of them ends.
void keep(Texture* picture) {
    // The map is never destroyed, so its references last as long as the process. A path loaded
    // twice has one entry, with the later picture.
    static auto& kept = *new std::map<std::string, Ref<Texture>>;
    kept[picture->getPath()] = picture;
}

}  // namespace

void addWheel(Node* parent, int dimness) {
    if (Sprite* wheel = addImageSprite(parent, "common/loading.png", {0, 0}, 0, false))
        wheel->runAction(Action::forever(Action::rotateBy(0.04f, 8)));
    if (Sprite* shade = addImageSprite(parent, "effects/white.png", {0, 0}, -1, false)) {
        shade->setScale(17.75f, 10);
        shade->setColor(Color::Black);
        shade->setOpacity(dimness);
    }
}

LoadingLayer::LoadingLayer(std::vector<std::string> files) : imageFiles(std::move(files)) {
    autorelease();
    coversStage = onlyWaits = true;
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    registerTouch(FirstOfAll, true);
}

void LoadingLayer::onExit() {
    Layer::onExit();
    unregisterTouch();
}

void LoadingLayer::onEntered() {
    Layer::onEntered();
    // Entering again must neither load the files twice nor add a second wheel.
    if (!firstEntry) return;
    firstEntry = false;
    if (imageFiles.empty()) {
        scheduleRealTime(&LoadingLayer::waitShow, ShowAfter, 1);
        startAnew();
        return;
    }
    if (baseInfo.imagesLoaded > 0) {
        baseInfo.imagesLoaded = 1;
        removeFromParent();
        return;
    }
    waitShow();
    percentLabel = createStrokeLabel("", Color::White, 32, 2);
    addChild(percentLabel);
    for (const std::string& file : imageFiles)
        textures::load(file, [self = Weak<LoadingLayer>(this)](Texture* picture) {
            if (picture) keep(picture);
            // A load may outlast the layer: its picture is kept all the same, but only a living
            // layer counts it.
            if (self) self->imageLoad();
        });
}

void LoadingLayer::startAnew() {
    scheduleRealTime(&LoadingLayer::waitEnd, LeaveAfter, 1);
}

void LoadingLayer::waitShow() {
    addWheel(this, 150);
}

void LoadingLayer::waitEnd() {
    removeFromParent();
}

void LoadingLayer::imageLoad() {
    // A picture that failed counts too, or the cover would stay up. With 3 files the label reads
    // 33%, then 66%, and the third call removes the layer.
    if (++loadedCount == imageFiles.size()) {
        baseInfo.imagesLoaded = 1;
        removeFromParent();
        return;
    }
    resetStrokeLabelText(percentLabel, intToString(int(loadedCount * 100 / imageFiles.size())) + "%");
}

void NoTouchLayer::show() {
    BasicScene* scene = FactorManage::getScene();
    if (!scene || scene->getChildByTag(BlockerTag)) return;
    auto* blocker = make<NoTouchLayer>();
    blocker->setPosition(568, 320);
    scene->addChild(blocker, BlockerTag, BlockerTag);
}

void NoTouchLayer::hide() {
    if (BasicScene* scene = FactorManage::getScene()) scene->removeChildByTag(BlockerTag);
}

void NoTouchLayer::onEnter() {
    Layer::onEnter();
    registerTouch(FirstOfAll, true);
}

void NoTouchLayer::onExit() {
    Layer::onExit();
    unregisterTouch();
}
