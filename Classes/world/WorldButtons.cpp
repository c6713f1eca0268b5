// What each button of the world map does.

#include "engine/stage/Action.h"
#include "events/EventLayer.h"
#include "events/TaskLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "home/ChatCheck.h"
#include "recruit/CardExchange.h"
#include "world/ExactSearch.h"
#include "world/Helper.h"
#include "world/Information.h"
#include "world/LittleMap.h"
#include "world/Ranking.h"
#include "world/Situsation.h"
#include "world/WorldLayer.h"

// One callback for the map's buttons, chosen by tag. For those in theatreMenu the state of the
// zone is worked out afresh and takes the tag's place, so the values of the zone states and of the
// button tags must not overlap.
void WorldLayer::menuCallBack(CustomMenuItem* item) {
    // The zone may have opened or closed since its button was made.
    switch (item->getParent() == theatreMenu ? getZoneState(getZone()) : item->getTag()) {
        case HomeButton:
            logEvent("zone", "home");
            return FactorManage::switchScene(NextScene::Main);
        case ReturnButton:
            return goBack();
        case ChatButton:
            return chat->open();

        case SmallMapButton:
            return openSmallMap();
        case PreviousButton:
            return turnTheatre(PreviousTheatre);
        case NextButton:
            return turnTheatre(NextTheatre);
        case ExchangeButton:
            return addChild(new CardExchange, 500);
        case ZoneOpen:
            return enterZone(item);
        case ZoneEmpty:
            return ErrorManage::showMsg(getText("DevilNumber0"));
        case ZoneTooHard:
            // The button's itemValue completes the key of the text.
            return ErrorManage::showMsg(getText("NewWaitMsg" + item->itemValue));
        case ZoneNotOpen:
            // Whether the next round has begun only the server knows.
            if (getSecondsTo(getZone(), "end_time") <= 0)
                return ShowTheater(baseInfo.currentZoneId, ThatTheatre, &WorldLayer::openNextRound);
            return ErrorManage::showMsg(getText("WaitMsg"));

        case AdvisorButton:
            // A tap does what the timer does: it closes an open bubble, or makes him speak at
            // once.
            return DelayTimerDialog();
        case GoGuild:
            return FactorManage::switchScene(NextScene::Guild);
        case GoCardGroups:
            // Set before the switch, since it is left for the next scene to pick up, just as
            // onEnter here picks up OpenAidList.
            baseInfo.nextSceneAction = sceneAction::HintAtPlaces;
            return FactorManage::switchScene(NextScene::CardGroup);
        case GoTrain:
            baseInfo.nextSceneAction = sceneAction::HintAtTraining;
            return FactorManage::switchScene(NextScene::Train);
        case GoRecruit:
            return FactorManage::switchScene(NextScene::Draw);

        case AidButton:
            return openAidList();
        case MyDemonsButton:
            logEvent("zone", "infomation");
            return addChild(new Information, 300);
        case TaskButton:
            logEvent("zone", "task");
            return addChild(new TaskLayer(0), 1000);
        case SearchButton:
            return openSearch();
        case EventButton:
            return addChild(new EventLayer(false), 310);
        case SituationButton:
            logEvent("zone", "situsation");
            return addChild(new Situsation, 310);
        case PowerButton:
            // What it does depends on the skill's state, which tapSkill looks at.
            return tapSkill();
        case ChestButton:
            return chestreward();

        case ChallengeButton:
            return fightBoss();
        case RankButton:
            return addChild(new Ranking, 310);
    }
}

void WorldLayer::openSmallMap() {
    logEvent("zone", "map");
    closeDialog(0.02f);
    auto* map = new LittleMap;
    // It starts small near its button, which stands at 568 - 865 = -297 and 320 - 550 = -230, and
    // in 0.3 seconds both grows and moves to the middle.
    map->setPosition(-360, -260);
    map->setScale(0.2f);
    addChild(map, 295);
    map->runAction(Action::together({Action::moveTo(0.3f, {0, 0}), Action::scaleTo(0.3f, 1)}));
}

void WorldLayer::turnTheatre(TheatreStatus way) {
    // Whatever is not NextTheatre is logged as a step back.
    logEvent("zone", way == NextTheatre ? "mapchange+" : "mapchange-");
    closeDialog(0.2f);
    ShowTheater(baseInfo.currentZoneId, way);
}

void WorldLayer::openAidList() {
    logEvent("zone", "help");
    // In a zone the advisor is hidden, and closeDialog would only set his timer for nothing.
    if (!zoneLayer->isVisible()) closeDialog(0.002f);
    // Badge and count go together: to open the list is to have seen it. With the count at 0,
    // guideAfterBattle also holds back the MapTasks lesson until there is a new call for help.
    removeTaggedChildren(bottomMenu->getChildByTag(AidButton));
    baseInfo.helpCount = 0;
    addChild(new Helper, 300);
}

void WorldLayer::openSearch() {
    const std::string& zoneId = getZone().text("zone_id");
    // Without a zone id there is nothing to search in, so the tap has no effect.
    if (zoneId.empty()) return;
    auto* search = new ExactSearch(zoneId);
    search->owner = this;
    addChild(search, 300);
}

/// To the map, from a zone or from the boss.
void WorldLayer::goBack() {
    logEvent("zone", "closezone");
    scheduleOnce(&WorldLayer::DelayTimerDialog, AdvisorPause);
    // This tells the two ways back apart. The boss's pictures are thrown away because showBoss
    // builds them anew on the next visit.
    if (bossLayer->isVisible()) {
        bossLayer->removeAllChildren();
        bossLayer->setVisible(false);
        // The boss's question may have taken the place of the map's.
        if (!isComplete()) refreshScene();
    } else {
        leaveZone();
    }
    // Comes after the boss's layer is hidden, since showBossCost, called from there, would
    // otherwise leave the price on view.
    changeButtonState(true);
}
