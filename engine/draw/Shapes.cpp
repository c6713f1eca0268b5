/*
 * Draws simple rectangular nodes: a frame that stretches, a plain filling, a partly shown picture
 * and a clipped group. Source rectangles count y downwards from a picture's upper edge, while
 * targets count it upwards from the node's lower edge, so the two run in opposite orders. Target
 * rectangles follow the size stored in the node, not that of the picture.
 */
#include "engine/draw/Shapes.h"

#include <algorithm>

#include "engine/draw/Painter.h"

NineSlice* NineSlice::create(const std::string& path, Size size, Rect middle) {
    auto* slice = make<NineSlice>();
    slice->texture = textures::get(path);
    // A picture of 30 by 30 gets the middle (10, 10, 10, 10).
    if (slice->texture && middle == Rect()) {
        Size third = slice->texture->getSize() * (1.f / 3);
        middle = Rect(third.width, third.height, third.width, third.height);
    }
    slice->middle = middle;
    slice->setSize(size);
    return slice;
}

void NineSlice::draw(Painter& painter) {
    if (!texture) return;
    Size whole = texture->getSize();
    Size size = getSize();
    float right = whole.width - middle.right();
    // In a picture's downward count top(), the larger y, is the lower edge of the middle.
    float bottom = whole.height - middle.top();
    // A box too small for its corners shrinks them.
    float shrinkX = std::min(1.f, size.width / std::max(middle.x + right, 1.f));
    // Borders of 10 and 10 in a box 10 high give 0.5: each takes 5 and the middle row gets
    // nothing. The inner limit of 1 avoids dividing by zero when there are no borders.
    float shrinkY = std::min(1.f, size.height / std::max(middle.y + bottom, 1.f));

    const float fromX[] = {0, middle.x, middle.right(), whole.width};
    const float toX[] = {0, middle.x * shrinkX, size.width - right * shrinkX, size.width};
    const float fromY[] = {0, middle.y, middle.top(), whole.height};
    // Falls where fromY rises: a height of 100 with borders of 10 gives 100, 90, 10, 0.
    const float toY[] = {size.height, size.height - middle.y * shrinkY, bottom * shrinkY, 0};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            Rect source(fromX[column], fromY[row], fromX[column + 1] - fromX[column], fromY[row + 1] - fromY[row]);
            Rect target(toX[column], toY[row + 1], toX[column + 1] - toX[column], toY[row] - toY[row + 1]);
            painter.drawTexture(texture, source, target, getColor());
        }
    }
}

ColorLayer* ColorLayer::create(Color color, int opacity, Size size) {
    auto* layer = make<ColorLayer>();
    layer->setColor(color);
    layer->setOpacity(opacity);
    layer->setSize(size);
    return layer;
}

void ColorLayer::draw(Painter& painter) {
    painter.drawRect(Rect(Point(), getSize()), getColor());
}

ProgressBar* ProgressBar::create(const std::string& path) {
    return create(Sprite::create(path));
}

// The picture must not be null, as its size is read at once.
ProgressBar* ProgressBar::create(Sprite* picture) {
    auto* bar = make<ProgressBar>();
    bar->picture = picture;
    bar->setSize(picture->getSize());
    return bar;
}

void ProgressBar::setPercentage(float percentage) {
    this->percentage = std::clamp(percentage, 0.f, 100.f);
}

void ProgressBar::setColor(Color color) {
    Node::setColor(color);
    // Drawing uses the picture's colour and not the bar's, so it has to be passed on.
    picture->setColor(color);
}

void ProgressBar::draw(Painter& painter) {
    if (picture->isEmpty()) return;
    float share = percentage / 100;
    // A share of 0.25 starts at 0 for midpoint 0, at 0.75 for midpoint 1 and at 0.375 for midpoint
    // 0.5.
    float left = midpoint.x * (1 - share);

    Size size = getSize();
    Rect target(left * size.width, 0, share * size.width, size.height);
    // In a mirrored picture the left side of the bar shows the right side of the file: left 0 and
    // share 0.25 read from 0.75.
    float fromLeft = picture->isFlippedX() ? 1 - left - share : left;
    Rect part = picture->getPart();
    Rect source(part.x + fromLeft * part.width, part.y, share * part.width, part.height);
    // A negative width from the right edge covers the same place, mirrored.
    if (picture->isFlippedX()) target = Rect(target.right(), target.y, -target.width, target.height);
    if (picture->isFlippedY()) target = Rect(target.x, target.top(), target.width, -target.height);
    painter.drawTexture(picture->getTexture(), source, target, picture->getColor(), picture->getBlend());
}

ClipNode* ClipNode::create(Size size) {
    auto* node = new ClipNode;
    node->autorelease();
    node->setSize(size);
    return node;
}

void ClipNode::visit(Painter& painter) {
    // The painter still holds the parent's transform, so the node's own is multiplied in. The clip
    // must be in place before the children draw and gone before the next sibling does.
    painter.pushClip((painter.transform * getTransform()).apply(Rect(Point(), getSize())));
    Node::visit(painter);
    painter.popClip();
}
