/*
 * Fills each scene with its layer: runThisScene makes a new layer and passes it to show(). As
 * FactorManage makes a new scene for every switch, a layer keeps nothing from an earlier visit,
 * and what must last has to be stored elsewhere.
 */
#include "frame/app/SceneShells.h"

#include "arena/ArenaLayer.h"
#include "cards/CardGroupLayer.h"
#include "guild/GuildLayer.h"
#include "home/MainLayer.h"
#include "login/CompositeLayer.h"
#include "login/LoginLayer.h"
#include "login/RegisterLayer.h"
#include "recruit/DrawLayer.h"
#include "story/DemontowerLayer.h"
#include "story/StoryLayer.h"
#include "training/TrainLayer.h"
#include "world/WorldLayer.h"

void RegisterScene::runThisScene() {
    show(new RegisterLayer, NoTag);
}
// Not used for the first scene after launch, where FactorManage adds a LoginLayer itself.
void LoginScene::runThisScene() {
    show(new LoginLayer);
}
void WorldScene::runThisScene() {
    show(new WorldLayer);
}
void CardGroupScene::runThisScene() {
    show(new CardGroupLayer(-10));
}
void StoryScene::runThisScene() {
    show(new StoryLayer);
}
void GuildScene::runThisScene() {
    show(new GuildLayer);
}
void DrawScene::runThisScene() {
    show(new DrawLayer);
}
void ArenaScene::runThisScene() {
    show(new ArenaLayer);
}
void TrainScene::runThisScene() {
    show(new TrainLayer);
}
void MainScene::runThisScene() {
    show(new MainLayer);
}
void CompositeSence::runThisScene() {
    show(new CompositeLayer);
}
void DemontowerScene::runThisScene() {
    show(new DemontowerLayer);
}
