#include "world/People.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"

namespace {

constexpr int MoveTag = 1;
constexpr int FrameCount = 8;
constexpr float FrameSeconds = 0.09f;
constexpr float RunSpeed = 240;
constexpr float FeetDepth = 70;

}  // namespace

People* People::create(const std::string& id) {
    auto* people = make<People>();
    people->id = id;
    people->setPicture("people/frame.png");
    people->bodySprite = Sprite::create("people/" + id + "/wait/people/00001.png");
    people->bodySprite->setPosition(0, 85);
    people->addChild(people->bodySprite, -1);
    addImageSprite(people, "people/shade.png", {people->getSize().width / 2, 0}, -3, false);
    people->changeFace(false);
    people->wait();
    people->setScale(1.25f);
    return people;
}

bool People::run(Point point) {
    point.y += FeetDepth * getScale();
    changeFace(getPosition().x > point.x);
    stopActionByTag(MoveTag);
    play("run");
    runAction(Action::sequence({Action::moveTo(getPosition().distanceTo(point) / RunSpeed, point),
                                Action::call(this, &People::wait)})
                  ->setTag(MoveTag));
    return true;
}

void People::play(const std::string& movement) {
    bodySprite->stopAllActions();
    FrameAnimation* frames = createAnimation("people/" + id + "/" + movement + "/people", FrameCount, FrameSeconds);
    bodySprite->runAction(Action::animate(frames, Forever));
}

void People::changeFace(bool left) {
    bodySprite->setFlippedX(left);
    bodySprite->setPosition(left ? 28 : 60, bodySprite->getPosition().y);
}
