#pragma once

#include <string>

#include "frame/widgets/BarScrollView.h"

class Sprite;

/// A scroll bar: a background with a thumb that follows a list. See BarScrollView::setScroller.
class BarScroller : public Node {
public:
    BarScroller(BarScrollViewDirection direction, Size size);

    BarScrollViewDirection getDirection() const { return direction; }
    void setScrollerBg(const std::string& file);
    // The thumb: a plain picture that shows as much of itself as fits, or one whose middle stretches.
    void setSpriteScroller(const std::string& file);
    void setSpriteScroller(const std::string& file, Rect middle);

    /// Shares of the bar, 0 to 1.
    void updateScrollerSize(Size share);
    /// 1 is the top or the right end of the bar.
    void updateOffset(Point share, float seconds);

private:
    void replace(Node*& part, Node* by, int z);

    BarScrollViewDirection direction;
    Node* background = nullptr;
    Node* thumb = nullptr;
};
