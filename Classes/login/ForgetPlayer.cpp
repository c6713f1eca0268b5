/*
 * Empties the static state that belongs to one player, area by area, and then replaces his part of
 * the session record, all under the record's mutex. Services go through `forget`, which gives up
 * the request and resets the results named in the call; stores and windows that are no service
 * have their own calls beside it. Because `LoginService` is among the services, a game login has
 * to be started after this has run, as `LoginLayer::gameLogin` does, or its own request would be
 * given up.
 */
#include "login/ForgetPlayer.h"

#include <mutex>

#include "arena/ArenaService.h"
#include "battle/FightService.h"
#include "cards/CardSelect.h"
#include "cards/CardService.h"
#include "cards/GroupService.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "events/EventService.h"
#include "events/TaskService.h"
#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/session/BaseInfo.h"
#include "guild/GuildLayer.h"
#include "guild/GuildService.h"
#include "home/Anounce.h"
#include "home/AnounceReader.h"
#include "home/ChatWith.h"
#include "home/ChatWithService.h"
#include "home/ConsumeService.h"
#include "home/MailService.h"
#include "home/MainService.h"
#include "home/MoneyService.h"
#include "home/NoticeService.h"
#include "home/RankService.h"
#include "home/RoutineService.h"
#include "home/TaskDirector.h"
#include "login/LoginService.h"
#include "login/PlayerInfo.h"
#include "protocol/message.pb.h"
#include "recruit/DrawService.h"
#include "shop/EquipmentService.h"
#include "shop/ShopService.h"
#include "story/DemontowerService.h"
#include "story/LevelData.h"
#include "story/StoryService.h"
#include "story/TowerRoundInfo.h"
#include "training/ElvesFeedService.h"
#include "training/TrainService.h"
#include "tutorial/GuideLayer.h"

namespace {

/// Gives up the service's request, whose reply would be for the player before, and empties these results.
template <class Service, class... Results>
void forget(Results&... results) {
    // The request is given up before the results are reset. Each result named in the call becomes
    // a fresh value of its type: a number turns 0, a string or a container empty. A result that is
    // not named keeps its old content.
    Service::getInstance()->setRun(false);
    Service::errorCode = errors::NoReply;
    ((results = Results()), ...);
}

/// The token is the account's, not the character's: it goes with the channel's sign-in.
void forgetLogin() {
    using Login = LoginService;
    // A renewal that is under way is for the former player, too. The test covers a moment without
    // a scene.
    if (BasicScene* scene = FactorManage::getScene()) scene->dropRenewal();
    // Of `loginParams` just the steps of the guide go. The other fields stay, and
    // `LoginLayer::gameLogin` has the device's fields written anew before its request.
    forget<Login>(Login::m_user, Login::m_gameuser, Login::m_consume, Login::iVal, Login::strContent,
                  Login::loginParams.guideStepStates);
    ServiceBase::forgetPlayer();
    PlayerInfo::removeself();
    PlayerInfo::setOpenStatus(false);
}

void forgetCards() {
    CardSelect::deleteCardSelect();
    CardBase::getInstance()->removeCards();
    UserCardInfo::getInstance()->clear();
    forget<CardService>(CardService::result);
    // With no results named, the fold has nothing to do: just the request is given up and the
    // error code set. `MoneyService` and `RoutineService` are treated the same way.
    forget<GroupService>();
    forget<TrainService>(TrainService::result, TrainService::iResult);
    forget<ElvesFeedService>(ElvesFeedService::levels, ElvesFeedService::extraExp);
}

void forgetTown() {
    ChatWith::end();
    Anounce::getInstance()->reZero();
    AnounceReader::getInstance()->clear();
    TaskDirector::getInstance()->clear();
    forget<ChatWithService>(ChatWithService::m_chatresult, ChatWithService::ichatcount);
    forget<ConsumeService>(ConsumeService::userinfo, ConsumeService::strLeftTime);
    forget<MailService>(MailService::vmapResult, MailService::nCount);
    forget<MainService>(MainService::iresult, MainService::vresult, MainService::waitingKinds);
    forget<MoneyService>();
    forget<NoticeService>(NoticeService::vresult);
    forget<RankService>(RankService::vresult, RankService::playerInfo, RankService::m_ranktitle,
                        RankService::m_ranklist);
    forget<RoutineService>();
}

void forgetGuild() {
    using Guild = GuildService;
    forget<Guild>(Guild::result, Guild::vresult, Guild::name, Guild::notice, Guild::desc, Guild::nMaxPage);
    // `forget` would leave an empty string here, but this one has to go back to a file name.
    GuildLayer::picFile = "1.png";
}

void forgetPurchases() {
    forget<DrawService>(DrawService::vresult, DrawService::iresult);
    forget<EquipmentService>(EquipmentService::result);
    using Shop = ShopService;
    forget<Shop>(Shop::vresult, Shop::nResult, Shop::iresult, Shop::viresult, Shop::stock, Shop::freeluck,
                 Shop::ilucknum);
}

void forgetStory() {
    forget<StoryService>(StoryService::result, StoryService::iCount, StoryService::renewedFor);
    LevelData::toldLevelId.clear();
    using Tower = DemontowerService;
    forget<Tower>(Tower::towerList, Tower::roundInfo, Tower::resetTimes, Tower::resurrectionTimes, Tower::outdated);
}

void forgetBattles() {
    using Fights = FightService;
    // `FightService` has its results split between this call and the one in `forgetWorldMap`. Its
    // request is given up in both, which sets the same values twice. A new result belongs in one
    // of the two lists.
    forget<Fights>(Fights::fightParams, Fights::battle, Fights::reward, Fights::vmapUserLevelList, Fights::vNumresult,
                   Fights::nColdTime, Fights::ichest, Fights::chestDoubts, Fights::result, Fights::vresult);
}

void forgetWorldMap() {
    using Fights = FightService;
    forget<Fights>(Fights::iHelpCount, Fights::vmapRewardList, Fights::vmapRankInfoList, Fights::mnpcs,
                   Fights::iRewardCount, Fights::iVal, Fights::nRank);
}

void forgetArena() {
    forget<ArenaService>(ArenaService::result, ArenaService::vresult, ArenaService::vNumresult, ArenaService::leftTime,
                         ArenaService::coldTime, ArenaService::fightTimes, ArenaService::nRank);
}

void forgetEvents() {
    forget<EventService>(EventService::iCount, EventService::mresult, EventService::vresult, EventService::nRank,
                         EventService::activeExploit);
    forget<TaskService>(TaskService::vresult, TaskService::iVal);
    // The list of new tasks is not among the results above and is cleared by the service itself.
    TaskService::getInstance()->clearNewTaskList();
}

void forgetTutorial() {
    GuideLayer::forgetWaitingGroups();
}

}  // namespace

// The assignment at the end covers just the `PlayerRecord` part of `baseInfo`; what the object
// holds beyond that stays for the next login.
void forgetPlayer() {
    // Held until the function returns, so whoever takes the same mutex finds the player's data
    // either as it was or completely emptied.
    std::lock_guard lock(baseInfo.mutex);
    forgetLogin();
    forgetCards();
    forgetTown();
    forgetGuild();
    forgetPurchases();
    forgetStory();
    forgetBattles();
    forgetWorldMap();
    forgetArena();
    forgetEvents();
    forgetTutorial();
    // Last: the card store has to release the cards that the record points to.
    static_cast<PlayerRecord&>(baseInfo) = PlayerRecord();
}
