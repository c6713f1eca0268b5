/*
 * Changes the game's screen: it turns a number into a scene, fills it and hands it to the
 * director. The current scene is kept in a shared pointer, which showRule and the queries in the
 * class rely on.
 */
#include "frame/app/FactorManage.h"

#include "cards/CardGroupLayer.h"
#include "engine/stage/Director.h"
#include "engine/stage/TimeScale.h"
#include "frame/app/SceneShells.h"
#include "frame/dialogs/RuleShow.h"
#include "login/LoginLayer.h"
#include "tutorial/GuideLayer.h"

namespace {

// The cases have no default, so a number cast from outside the list falls through to null.
BasicScene* createScene(NextScene next) {
    switch (next) {
        case NextScene::Register:
            return new RegisterScene;
        case NextScene::Login:
            return new LoginScene;
        case NextScene::World:
            return new WorldScene;
        case NextScene::CardGroup:
            return new CardGroupScene;
        case NextScene::Story:
            return new StoryScene;
        case NextScene::Guild:
            return new GuildScene;
        case NextScene::Draw:
            return new DrawScene;
        case NextScene::Arena:
            return new ArenaScene;
        case NextScene::Train:
            return new TrainScene;
        case NextScene::Main:
            return new MainScene;
        case NextScene::Composite:
            return new CompositeSence;
        case NextScene::Demontower:
            return new DemontowerScene;
    }
    return nullptr;
}

}  // namespace

void FactorManage::switchScene(NextScene next) {
    // A refusal comes before anything has changed, so the old screen simply goes on.
    if (!CardGroupLayer::leaveScreen(next)) return;
    GuideLayer::leaveScreen();
    BasicScene* created = createScene(next);
    // Set, like the tag below, before the content is built, so that layers made in runThisScene
    // already find their own scene through getScene and isAt.
    scene = created;
    if (!created) return;

    TimeScale::reset();
    created->setTag(int(next));
    // The first scene gets the title layer directly; neither its own content nor learn() is run
    // for it.
    if (first) {
        first = false;
        auto* title = new LoginLayer;
        title->setPosition(568, 320);
        created->addChild(title);
    } else {
        created->runThisScene();
        created->learn();
    }
    Director::get().replaceScene(created);
}

void FactorManage::showRule(const std::string& title, const std::string& content) {
    // Before the first switch there is nothing to put the page on.
    if (!scene) return;
    auto* rules = new RuleShow(title, content);
    rules->setPosition(568, 320);
    scene->addChild(rules, 100);
}
