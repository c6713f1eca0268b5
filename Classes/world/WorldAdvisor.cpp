// The advisor on the map of a theatre: his face, his bubble, and his advice to young players.

#include <algorithm>
#include <utility>

#include "battle/FrontCard.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "engine/text/Utf8.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "world/WorldLayer.h"

namespace {

// The tags also name the pictures. The value modulo 100 is the file number and anything below
// Mouth lies in the face folder, so ClosedEyes (103) is face/3.png and OpenMouth (202) is
// mouth/2.png.
enum Feature { Face = 101, Smile, ClosedEyes, Mouth = 201, OpenMouth };

constexpr float SpeechSeconds = 10;
constexpr int LineWidth = 35;
constexpr float LineHeight = 36;
constexpr int AdviceUpToLevel = 14;
constexpr int GuildLevel = 5;
constexpr int GoldForTraining = 6000;

/// A Latin letter counts 1 and any other 2. Words are kept whole where the line has a blank.
std::vector<std::string> breakLines(const std::string& text) {
    // Starting with one line means that an empty text gives one empty line, not none.
    std::vector<std::string> lines(1);
    auto getWidth = [](const std::string& line) {
        int width = 0;
        for (const std::string& letter : utf8::characters(line)) width += letter.size() > 1 ? 2 : 1;
        return width;
    };
    for (const std::string& letter : utf8::characters(text)) {
        if (getWidth(lines.back()) >= LineWidth) {
            std::string& full = lines.back();
            // The last word moves down only if the next letter would go on with it. With "... the
            // cas" full and "t" to come, "cas" opens the next line and "t" joins it. If the next
            // letter is a blank, the line is complete and the blank is dropped.
            const size_t blank = letter == " " ? std::string::npos : full.rfind(' ');
            std::string word = blank == std::string::npos ? "" : full.substr(blank + 1);
            // Without a blank the position is npos, and the smaller value leaves the line whole.
            full.resize(std::min(blank, full.size()));
            lines.push_back(std::move(word));
            if (letter == " ") continue;
        }
        lines.back() += letter;
    }
    return lines;
}

/// Some card of the player's group fits.
template <class Test>
bool hasInGroup(Test fits) {
    const std::vector<std::string>& ids = getGroupCards(getCurrentCardGroupIndex(false));
    for (size_t place = 0; place < ids.size(); ++place)
        if (const FrontCard* card = findUserCard(ids[place]); card && fits(*card, int(place))) return true;
    return false;
}

// Each place uses another skill of the card: the leader's heroSkill, the front's activeSkill, the
// rest assistSkill. A card is misplaced if the one used there has no positive id.
bool isMisplaced(const FrontCard& card, int place) {
    const auto& skill = isLeaderPlace(place)  ? card.heroSkill
                        : isFrontPlace(place) ? card.activeSkill
                                              : card.assistSkill;
    return skill.skillId <= 0;
}

// The place is not needed, but hasInGroup hands it to every test.
bool isCheapToTrain(const FrontCard& card, int) {
    return card.colorLevel <= 2 && card.level < card.maxGrade;
}

}  // namespace

// Both the timer and a tap on the advisor end here. Without a bubble he speaks, with one he falls
// silent, and closeDialog sets the timer again, so speech and pause alternate. Unscheduling first
// keeps a tap from being followed by the timer that was still running.
void WorldLayer::DelayTimerDialog() {
    unschedule(&WorldLayer::DelayTimerDialog);
    if (!dialog) return addPeopleSpeak(speechIndex);
    closeDialog(0.2f);
}

void WorldLayer::addPeopleSpeak(int topic) {
    if (!isOnMap()) return;
    // Not the moment to speak. As no bubble has been opened by this call, the timer leads back
    // here and the test is made again.
    if (isCovered() || !isComplete() || baseInfo.guideStep > 0)
        return scheduleOnce(&WorldLayer::DelayTimerDialog, 1.5f);
    // giveAdvice sets no timer, so one left running would close its bubble.
    unschedule(&WorldLayer::DelayTimerDialog);
    openDialog();
    currentTopic = -1;
    // Advice stays until the player acts.
    if (giveAdvice()) return;
    tellTopic(topic);
    changePTNum();
    scheduleOnce(&WorldLayer::DelayTimerDialog, SpeechSeconds);
}

void WorldLayer::addAdvisor() {
    CustomMenuItem* advisor = createPngMenuItem(this, "world/npc/npc", &WorldLayer::menuCallBack, {-200, -440});
    advisor->setScale(1.2f);
    mainMenu->addChild(advisor, 0, AdvisorButton);
    for (Feature feature : {Face, Smile, ClosedEyes, Mouth, OpenMouth}) {
        const std::string folder = feature < Mouth ? "world/npc/face/" : "world/npc/mouth/";
        Sprite* picture = Sprite::create(folder + intToString(feature % 100) + ".png");
        picture->setPosition(160, 451);
        // These two lie over the others and are shown by opacity alone, which the blinking and the
        // speaking animate.
        if (feature == ClosedEyes || feature == OpenMouth) picture->setOpacity(0);
        advisor->addChild(picture, 1, feature);
    }
    auto blinkAfter = [](float seconds) {
        return Action::sequence({Action::wait(seconds), Action::fadeIn(0.1f), Action::fadeOut(0.1f)});
    };
    // Two blinks with unequal pauses: 3 + 0.2 + 1.5 + 0.2, a round of 4.9 seconds.
    advisor->getChildByTag(ClosedEyes)->runAction(Action::forever(Action::sequence({blinkAfter(3), blinkAfter(1.5f)})));
}

/// An empty bubble with his name, and he moves his lips.
void WorldLayer::openDialog() {
    if (!dialog) {
        dialog = Sprite::create("mainscene/dialog3.png");
        dialog->setPosition(280, -210);
        dialog->setOpacity(0);
        dialog->runAction(Action::fadeIn(0.2f));
        addChild(dialog, 292);
    }
    dialog->removeAllChildren();
    addDialogLabel(getText("NPCName"), {40, 160});

    Node* advisor = mainMenu->getChildByTag(AdvisorButton);
    Node* mouth = advisor->getChildByTag(OpenMouth);
    // A movement still running from the last speech would pull at the same opacity. Three rounds
    // of 0.4 seconds follow, ending with the mouth closed.
    mouth->stopAllActions();
    mouth->runAction(Action::repeat(Action::sequence({Action::fadeTo(0.2f, 255), Action::fadeTo(0.2f, 0)}), 3));
    advisor->getChildByTag(Smile)->runAction(Action::fadeTo(0.2f, randomFloat() < 0.5f ? 255 : 0));
}

/// He speaks again after a pause.
void WorldLayer::closeDialog(float seconds) {
    // Set before the test for a bubble, so the next speech is due even if none was open.
    scheduleOnce(&WorldLayer::DelayTimerDialog, AdvisorPause);
    // The pointer is given up at once, while the bubble still fades. If he speaks meanwhile,
    // openDialog makes a new one and does not write into one about to remove itself.
    Sprite* bubble = std::exchange(dialog, nullptr);
    if (!bubble) return;
    bubble->removeAllChildren();
    bubble->stopAllActions();
    bubble->runAction(Action::sequence({Action::fadeTo(seconds, 0), Action::removeSelf()}));
}

void WorldLayer::addDialogLabel(const std::string& text, Point point, Color color) {
    if (!dialog) return;
    for (const std::string& line : breakLines(text)) {
        // Hidden for 0.2 seconds, as long as the bubble takes to fade in.
        StrokeLabel* label = addStrokeLabelAt(dialog, line, color, 22, point, 0);
        label->setVisible(false);
        label->runAction(Action::sequence({Action::wait(0.2f), Action::show()}));
        point.y -= LineHeight;
    }
}

void WorldLayer::createGoButton(int tag) {
    addMenu(dialog, MenuPriority, 0, {150, 40})
        ->addChild(createPngCaptionItem(this, "button/levelup", &WorldLayer::menuCallBack, getText("Go"), {0, 0}), 0,
                   tag);
}

/// False when he has none, as two times in three.
bool WorldLayer::giveAdvice() {
    const FieldMap& user = baseInfo.gameUserInfo;
    if (user.number("level") > AdviceUpToLevel || randomFloat() < 0.67f) return false;
    // Returns true so that it can stand last in a chain of conditions and runs only if all before
    // it hold.
    auto advise = [this](const char* key, Button go) {
        addDialogLabel(getText(key));
        createGoButton(go);
        return true;
    };
    // A second draw picks the subject, and there is no second choice: if its conditions fail, the
    // usual topic is told. Exactly 6000 gold is not yet enough.
    if (randomFloat() >= 0.67f)
        return user.number("game_gold") > GoldForTraining && hasInGroup(isCheapToTrain) && advise("LevelUp", GoTrain);
    // From level 5 on only the guild is considered here, below it only the places.
    if (user.number("level") >= GuildLevel) return user.text("guild_id").empty() && advise("JoinGuild", GoGuild);
    return hasInGroup(isMisplaced) && advise("Postion", GoCardGroups);
}
