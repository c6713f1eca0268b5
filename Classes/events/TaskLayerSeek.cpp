// The ways out of the list: to where a task is done, or back to the scene, whose badges may have changed.

#include "events/TaskLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/MainLayer.h"
#include "shop/Shop.h"
#include "story/StoryLayer.h"
#include "training/ElvesFeedLayer.h"
#include "world/WorldLayer.h"

namespace {

/// A task's "seek".
enum class TaskSeekKind { World = 1, Help, HeroTrial, Arena, Story, Training, Recruit, Elf, Tower, Shop };

// The level itself is enough: 7 is refused, 8 gets in.
constexpr int FirstLevelOfElves = 8;

/// For what the list opens. The world map's own buttons lie higher than those of the town.
int getPopupZ() {
    return FactorManage::isAt(NextScene::World) ? 300 : 100;
}

}  // namespace

// The cast to a type that the screen is not gives null, as does a missing screen, so on other
// scenes this does nothing.
void TaskLayer::setTaskAlert() {
    BasicScene* scene = FactorManage::getScene();
    Node* screen = scene ? scene->getChildByTag(BasicScene::ScreenTag) : nullptr;
    if (auto* town = dynamic_cast<MainLayer*>(screen)) town->resetTaskAlert();
    if (auto* stories = dynamic_cast<StoryLayer*>(screen)) stories->resetTaskAlert();
    if (auto* map = dynamic_cast<WorldLayer*>(screen)) map->resetTaskAlert();
}

// The numbers run on from World = 1, so Help is 2 and Shop is 10. A number outside the list does
// nothing, and the task list stays open.
void TaskLayer::setTaskEnum(int seek) {
    // On the wanted scene already, the list just goes away and the badges are refreshed; building
    // the same scene again would be needless.
    auto goTo = [this](NextScene scene) {
        if (!FactorManage::isAt(scene)) return FactorManage::switchScene(scene);
        setTaskAlert();
        removeFromParent();
    };
    switch (TaskSeekKind(seek)) {
        case TaskSeekKind::World:
            return goTo(NextScene::World);
        case TaskSeekKind::Help:
            // Set before the switch, because the next scene reads it when it enters. The switch is
            // made even from the world map itself, as only an entering scene acts on it. The hero
            // trial below works the same way.
            baseInfo.nextSceneAction = sceneAction::OpenAidList;
            return FactorManage::switchScene(NextScene::World);
        case TaskSeekKind::HeroTrial:
            baseInfo.nextSceneAction = sceneAction::OpenHeroTrial;
            return FactorManage::switchScene(NextScene::Main);
        case TaskSeekKind::Arena:
            return goTo(NextScene::Arena);
        case TaskSeekKind::Story:
            return goTo(NextScene::Story);
        case TaskSeekKind::Training:
            return goTo(NextScene::Train);
        case TaskSeekKind::Recruit:
            return goTo(NextScene::Draw);
        case TaskSeekKind::Elf:
            // Opens first and closes after, since the new layer is added to this layer's parent.
            openElfHome();
            return close();
        case TaskSeekKind::Tower:
            return goTo(NextScene::Demontower);
        case TaskSeekKind::Shop:
            openShop();
            return close();
    }
}

// Ends in a message below the level, in the shop without elves, or in the feeding layer. The
// caller closes the task list in all three cases.
void TaskLayer::openElfHome() {
    if (baseInfo.gameUserInfo.number("level") < FirstLevelOfElves)
        return ErrorManage::showMsg(getDictText(texts, "ElvesLock"));
    if (baseInfo.userElves.empty()) return openShop();  // elves are sold there
    getParent()->addChild(new ElvesFeedLayer(-135, ElvesFeedLayer::Town), getPopupZ());
}

void TaskLayer::openShop() {
    // Outside the town the cast gives null, and the shop is made without a MainLayer.
    getParent()->addChild(new Shop(dynamic_cast<MainLayer*>(getParent())), getPopupZ());
}

void TaskLayer::close() {
    setTaskAlert();
    exitAction(this);
}
