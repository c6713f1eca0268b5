/*
 * Shows a picture, or a part of one, as a node. Creating and setting both end in showFrame, which
 * stores texture and part and lets the part's size become the node's. draw later stretches that
 * part over whatever size the node has by then.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/Painter.h"

Sprite* Sprite::create() {
    return create(static_cast<Texture*>(nullptr));
}

Sprite* Sprite::create(const std::string& path) {
    return create(textures::get(path));
}

Sprite* Sprite::create(const std::string& path, Rect part) {
    return create(textures::get(path), part);
}

Sprite* Sprite::create(Texture* texture) {
    return create(texture, Rect(Point(), texture ? texture->getSize() : Size()));
}

Sprite* Sprite::create(Texture* texture, Rect part) {
    auto* sprite = new Sprite;
    sprite->autorelease();
    sprite->setTexture(texture, part);
    return sprite;
}

void Sprite::setPicture(const std::string& path) {
    setTexture(textures::get(path));
}

void Sprite::setTexture(Texture* texture) {
    setTexture(texture, Rect(Point(), texture ? texture->getSize() : Size()));
}

void Sprite::setTexture(Texture* texture, Rect part) {
    showFrame(texture, part);
    setColor(Color::White);
}

void Sprite::showFrame(Texture* texture, Rect part) {
    this->texture = texture;
    // Without a texture the part is emptied too, so that the size falls to (0, 0) and no old part
    // stays behind.
    this->part = texture ? part : Rect();
    setSize(this->part.size());
}

const std::string& Sprite::getPath() const {
    static const std::string none;
    return texture ? texture->getPath() : none;
}

void Sprite::draw(Painter& painter) {
    if (!texture) return;
    Rect target(Point(), getSize());
    // A negative extent mirrors: 40 wide at x 0 becomes -40 wide at x 40, over the same ground.
    if (flippedX) target = Rect(target.right(), target.y, -target.width, target.height);
    if (flippedY) target = Rect(target.x, target.top(), target.width, -target.height);
    painter.drawTexture(texture, part, target, getColor(), blend);
}
