/*
 * Loads and places pictures, works out where the pictures of cards lie, and puts marks on nodes.
 * addImageSprite notes textures in a list in baseInfo, which releaseRememberedTextures later works
 * through and empties. Badges and fire borders carry the same tag, by which removeTaggedChildren
 * finds them. Card paths start from the folder of the card's id, and for body and head the search
 * then climbs through the grades.
 */
#include "frame/helpers/ImageHelpers.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/stage/Action.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int HighestGrade = 4;

/// "cards/3/85/" or "cards/3/85s/".
std::string cardFolder(const std::string& cardId, bool s) {
    return "cards/" + cardId.substr(0, 1) + "/" + cardId.substr(1, 2) + (s ? "s/" : "/");
}

// Reads the fourth character of the id, so callers must first rule out shorter ones. The picture
// of the card's own grade alone decides, even if a higher grade is shown in the end.
bool usesS(const std::string& cardId, const std::string& file, bool allowS) {
    return allowS && baseInfo.preferSCardImages && isFileKnown(cardFolder(cardId, true) + cardId[3] + file);
}

/// The first usable picture from the card's own grade upwards.
std::string findCardPicture(const std::string& cardId, const std::string& file, bool allowS) {
    if (cardId.size() < 4) return "";
    std::string folder = cardFolder(cardId, usesS(cardId, file, allowS));
    // Survives only for a grade above the highest, for which the loop below does not run.
    std::string path = allowS && baseInfo.preferSCardImages ? cardFolder(cardId, true) + cardId[3] + file : "";
    // For "38517" in the plain folder, the body is looked for in cards/3/85/1, then in 2, 3 and 4.
    // If none is usable, the path of grade 4 is returned all the same.
    for (int grade = stringToInt(cardId.substr(3, 1)); grade <= HighestGrade; ++grade) {
        path = folder + intToString(grade) + file;
        if (isImageUsable(path)) break;
    }
    return path;
}

}  // namespace

bool isImageUsable(const std::string& path) {
    // The file is checked first, so no size is asked of a picture that is not there.
    return files::exists(path) && textures::getSize(path).width >= 2;
}

bool isFileKnown(const std::string& path) {
    return textures::find(path) || files::exists(path);
}

bool preferSecondFile(const std::string& first, const std::string& second) {
    // A loaded first picture wins over a second that is merely on disk; if both are loaded, the
    // second wins.
    return textures::find(second) || (!textures::find(first) && files::exists(second));
}

Sprite* addImageSprite(Node* parent, const std::string& path, Point point, int z, bool remember) {
    Sprite* sprite = Sprite::create(path);
    if (sprite->isEmpty()) return nullptr;
    sprite->setPosition(point);
    parent->addChild(sprite, z);
    std::vector<std::string>& remembered = baseInfo.releaseTextures;
    // A path is noted once, however many sprites show it.
    if (remember && std::ranges::find(remembered, path) == remembered.end()) remembered.push_back(path);
    return sprite;
}

Sprite* addCachedTextureSprite(Node* parent, const std::string& path, Point point, int z) {
    Texture* texture = textures::find(path);
    if (!texture) return nullptr;
    Sprite* sprite = Sprite::create(texture);
    sprite->setPosition(point);
    parent->addChild(sprite, z);
    return sprite;
}

void releaseRememberedTextures() {
    for (const std::string& path : baseInfo.releaseTextures) textures::remove(path);
    baseInfo.releaseTextures.clear();
}

FrameAnimation* createAnimation(const std::string& folder, int count, float secondsPerFrame) {
    std::vector<Ref<Texture>> frames;
    // File numbers start at 1. A picture that cannot be loaded is skipped, so the animation may
    // have fewer frames than the count.
    for (int i = 1; i <= count; ++i)
        if (Texture* frame = textures::get(folder + "/0000" + intToString(i) + ".png")) frames.push_back(frame);
    return FrameAnimation::create(std::move(frames), secondsPerFrame);
}

FrameAnimation* getCachedAnimation(const std::string& name, const std::vector<Ref<Texture>>& frames, float delay) {
    // For a known name the frames and the delay passed in are ignored; other frames need another
    // name.
    if (FrameAnimation* known = FrameAnimation::find(name)) return known;
    FrameAnimation* animation = FrameAnimation::create(frames, delay);
    FrameAnimation::remember(name, animation);
    baseInfo.cachedAnimations[name] = "1";
    return animation;
}

Sprite* addAlertBadge(Node* parent, float offset, std::optional<Point> point) {
    return addAlertBadgeAt(parent, offset, offset, point);
}

Sprite* addAlertBadgeAt(Node* parent, float dx, float dy, std::optional<Point> point) {
    if (!parent) return nullptr;
    Sprite* badge = Sprite::create("common/alert.png");
    badge->setScale(0.9f);
    // The distances run inwards from the upper right corner: on a parent of 100 by 80, 10 and 20
    // give the point 90, 60.
    badge->setPosition(point.value_or(Point(parent->getSize().width - dx, parent->getSize().height - dy)));
    parent->addChild(badge, 1024, MarkTag);
    return badge;
}

Particles* addFireBorder(Node* node) {
    node->removeChildByTag(MarkTag);
    Particles* fire = Particles::create("particleplist/fireflow.plist");
    if (!fire) return nullptr;
    fire->setPosition(0, 0);
    node->addChild(fire, 20, MarkTag);
    auto [width, height] = node->getSize();
    // Starts at the lower left corner and goes up, across, down and back, 1.5 seconds a lap. The
    // last move ends where the first begins, so the repeat shows no jump.
    fire->runAction(Action::forever(Action::sequence({
        Action::moveTo(0.25f, {0, height - 10}),
        Action::moveTo(0.5f, {width, height - 10}),
        Action::moveTo(0.25f, {width, 0}),
        Action::moveTo(0.5f, {0, 0}),
    })));
    return fire;
}

// The lookup gives one child at a time, so it is repeated until none is left; a null node ends it
// at once.
void removeTaggedChildren(Node* node) {
    while (Node* mark = node ? node->getChildByTag(MarkTag) : nullptr) node->removeChild(mark);
}

// Unlike body and head, this picture is not looked for in higher grades, and the path may name a
// file that does not exist.
std::string getCardImagePath(const std::string& cardId, bool allowS) {
    const std::string file = "/card.jpg";
    if (cardId.size() < 4) return "";
    return cardFolder(cardId, usesS(cardId, file, allowS)) + cardId[3] + file;
}

std::string getCardBodyPath(const std::string& cardId, bool allowS) {
    return findCardPicture(cardId, "/body.png", allowS);
}

std::string getCardHeadPath(const std::string& cardId, bool allowS) {
    return findCardPicture(cardId, "/head.png", allowS);
}
