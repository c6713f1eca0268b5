#include "engine/text/TextCursor.h"

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"

namespace {

class TextCursor : public Sprite {
public:
    TextCursor() { Sprite::setVisible(false); }

    // A box that moves to another screen loses its actions on the way, so each showing begins to blink anew.
    void setVisible(bool visible) override {
        if (visible == isVisible()) return;
        Sprite::setVisible(visible);
        stopAllActions();
        if (!visible) return;
        setOpacity(255);
        runAction(Action::forever(Action::sequence({Action::fadeOut(0.25f), Action::fadeIn(0.25f)})));
    }
};

}  // namespace

Node* createTextCursor(Size size) {
    auto* cursor = make<TextCursor>();
    cursor->setTexture(Texture::fromPixels(1, 1, {255, 255, 255, 255}));
    cursor->setScale(size.width, size.height);
    return cursor;
}
