#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "engine/stage/Node.h"

/// A picture on the stage. Without a picture (never given, or missing on disk) it is empty and of size (0, 0).
class Sprite : public Node {
public:
    static Sprite* create();
    static Sprite* create(const std::string& path);
    /// A part of the picture, in points from its upper left corner. The part sets the size, also where it lies partly
    /// or wholly outside.
    static Sprite* create(const std::string& path, Rect part);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, Rect part);

    /// Takes another picture: the size follows, the tint turns white, everything else stays.
    void setPicture(const std::string& path);
    void setTexture(Texture* texture);
    void setTexture(Texture* texture, Rect part);
    /// As a frame animation does: the size follows, the tint stays.
    void showFrame(Texture* texture, Rect part);

    bool isEmpty() const { return texture == nullptr; }
    Texture* getTexture() const { return texture; }
    /// Where its picture lies, for whoever looks for it.
    const std::string& getPath() const;
    Rect getPart() const { return part; }

    // Mirroring turns the picture alone, not the children.
    bool isFlippedX() const { return flippedX; }
    void setFlippedX(bool flipped) { flippedX = flipped; }
    bool isFlippedY() const { return flippedY; }
    void setFlippedY(bool flipped) { flippedY = flipped; }
    Blend getBlend() const { return blend; }
    void setBlend(Blend blend) { this->blend = blend; }

    void draw(Painter& painter) override;

protected:
    Sprite() = default;

private:
    Ref<Texture> texture;
    Rect part;
    Blend blend = Blend::Normal;
    bool flippedX = false;
    bool flippedY = false;
};
