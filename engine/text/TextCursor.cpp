#include "engine/text/TextCursor.h"

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"

Node* createTextCursor(Size size) {
    Sprite* cursor = Sprite::create(Texture::fromPixels(1, 1, {255, 255, 255, 255}));
    cursor->setScale(size.width, size.height);
    cursor->setVisible(false);
    cursor->runAction(Action::forever(Action::sequence({Action::fadeOut(0.25f), Action::fadeIn(0.25f)})));
    return cursor;
}
