#pragma once

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/PropertyList.h"
#include "frame/session/FieldMap.h"

class FrontCard;

/// What the server knows of a player and the game keeps. The first two come with a game login, which changes the
/// session: all his values, and those that begin anew each day. The third is whatever only the screens in sight have
/// asked for.
enum class Belonging { Values, Day, OnScreen, Event, EventCards, Cards, Items, Groups, Tower, Arena };

/// The part of `BaseInfo` that is one player's. `forgetPlayer` puts a fresh one in its place, so whatever stands here
/// begins anew with each login from the title.
struct PlayerRecord {
    // Session
    long long awaySince = 0;          ///< when the game last went to the background
    bool freshGameOwed = false;       ///< a rest was long, and the game has not made up for it yet
    double renewalStart = 0;          ///< when it last asked for a new session, while that has no answer; else 0
    std::set<Belonging> unknown;      ///< what a lost answer or a night may have changed, and the game has yet to learn
    int lostPurchase = 0;             ///< the command whose answer was lost, until he has seen what became of it
    long long loginClockTime = 0;     ///< this device's clock when the login reply came
    long long serverTimeAtLogin = 0;  ///< the server's clock in that reply

    // The player
    FieldMap accountInfo;
    FieldMap gameUserInfo;  ///< the most used record: "sid", "user_id", "level", "game_gold", "game_money", "move" ...
    int vipLevel = 0;
    int buyMoney = 0;        ///< recharged so far
    int population = 50000;  ///< of the server; no screen shows it so far
    FieldMap consumeLimits;  ///< "max_card_group_num", "max_card_num", "skill_num", "jjc_num", "move_num" ...
    std::map<std::string, int> tipCounts;  ///< badges: "task_tips", "task_gift", "guildapply_count", "reward_count" ...
    std::string headCardId = "15231";      ///< card shown as the player's head
    std::string arenaHeadCardId;

    // Cards and what they carry
    std::map<std::string, FrontCard*> userCards;  ///< by user card id; the card store makes and releases them
    FieldMapList cardGroups;
    std::vector<std::vector<std::string>> groupCards;  ///< user card ids of each card group
    int unlockedGroupCount = 0;
    std::map<std::string, FieldMap> eventCards;
    std::map<std::string, FieldMap> userEquipments;
    FieldMapList equipmentList;
    std::map<std::string, FieldMap> userElves;
    int knightDrawTime = 0;
    FieldMapList specialDraws;
    bool hasEventCard = false;

    // Tutorial
    int guideStep = 0;  ///< the `GuideLayer::Lesson` that is due or runs, else 0
    int guideSubStep = 0;
    std::map<int, int> guideSteps;  ///< how far each `GuideLayer::Lesson` has come

    // Home town
    int lastNoticeLook = 0;  ///< -1: never looked; nobody reads it so far
    bool mainHeroToggle = false;
    float mainSceneOffsetX = -300;
    bool showActionEvent = true;
    int mailCount = 0;
    bool newMailFlag = false;

    // World, story and battle
    int currentZoneId = -1;          ///< theatre 0 to 3, -1 before the login
    int worldMode = 1;               ///< how the war is shown; nothing changes it so far
    bool worldPlayerMoving = false;  ///< his figure walks; nothing sets it so far
    int helpCount = 0;
    int guildHelpEndTime = 0;
    int worldHelpEndTime = 0;
    bool defenceControl = false;  ///< the battle ends without waiting for the player; nothing sets it so far
    FieldMap heroTrials;
    std::string eventId;
    std::string fEventId;

    /// What the next scene does when it enters, by the names in `frame/app/SceneAction.h`. Who acts on it sets it back
    /// to `None`.
    int nextSceneAction = -1;

    /// The game does not know yet what has become of a request whose answer was lost.
    bool isInDoubt() const { return unknown.contains(Belonging::Values); }
};

/// The one record of the running game: where the servers are, who plays, what the player owns, and the few states of
/// screens that outlive a scene. Everything reads and writes its members directly, by `baseInfo`.
///
/// One lock guards it, and with it whatever the request workers share with the screens. The director holds it while
/// it runs a frame's tasks, touches, timers and hooks, so screens need no lock of their own. Any other thread takes it
/// for as long as it reads or writes here:
///
///     std::lock_guard lock(baseInfo.mutex);
///
/// Who needs several locks takes them in this order: session record, card store, database. Never wait for the network
/// with one of them held.
///
/// What belongs to the player stands in `PlayerRecord`; the members here are this device's and outlast him.
struct BaseInfo : PlayerRecord {
    std::recursive_mutex mutex;

    // Servers
    std::string loginServerHost;
    std::string gameServerHost;
    std::string serverId;     ///< name of the chosen game server, as players see it
    FieldMapList serverList;  ///< "ip", "name", "server_id"
    bool firstLogin = false;
    bool signUpDone = false;  ///< by RegisterLayer, which no screen opens so far
    int clientMode = 0;       ///< 3 in this game; nobody reads it so far

    // Catalogues
    std::map<int, FieldMap> skillInfo;
    std::map<std::string, FieldMap> equipmentCatalog;
    std::map<std::string, FieldMap> elvesCatalog;

    // Settings
    bool showHelpButton = false;
    std::string currentStoryId;
    bool firstFight = false;
    float battleSpeed = 0;   ///< 1, 1.5 or 3
    bool showBreak = false;  ///< cloth breaks in battle

    // Texts, pictures and sound
    std::string writablePath;
    std::string fontName;
    Ref<Dictionary> textDict;  ///< texts that all screens share
    std::string currentMusic;
    int imagesLoaded = 0;  ///< 1 once the preloader is through
    bool preferSCardImages = false;
    FieldMap cachedAnimations;
    std::vector<std::string> releaseTextures;

    static constexpr Color colorYellow{255, 255, 50};
    static constexpr Color colorBlue{24, 176, 254};
    static constexpr Color colorGreen{13, 233, 145};
    static constexpr Color colorOrange{255, 165, 0};
    static constexpr Color colorPink{240, 128, 128};
    static constexpr Color colorSkyBlue{86, 199, 253};
    static constexpr Color colorGold{250, 232, 57};
    /// For cards and pop-ups that hold the number of a colour. None does so far.
    static constexpr Color palette[] = {colorYellow, colorBlue,    colorGreen, colorOrange,
                                        colorPink,   colorSkyBlue, colorGold};
    static constexpr Color colorLightBlue{129, 182, 255};
    static constexpr Color colorLime{173, 255, 47};
    static constexpr Color colorSilver{192, 192, 192};
    static constexpr Color colorYellow2{255, 255, 50};

    /// What a freshly launched game begins with. A program that has chosen another login server before keeps it.
    void setStartValues();
};

/// Lives until the process is gone, since workers may still look at it when the game ends.
extern BaseInfo& baseInfo;
