// The news bar of the town and the world map.

#include <algorithm>
#include <vector>

#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/text/Utf8.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/BasicPopLayer.h"
#include "home/AnounceReader.h"
#include "home/ChatWith.h"

namespace {

constexpr int TopZ = 100000;
constexpr float CheckInterval = 15;
constexpr int FontSize = 24;
constexpr float OutlineWidth = 2;
constexpr float LineHeight = 8;
constexpr float SlideSeconds = 3.5f;
constexpr float RestSeconds = 3.5f;
constexpr float PointsPerSecond = 50;
/// In characters. Some phones cannot hold more than 4,096 pixels in one picture.
constexpr size_t LongestPiece = 40;

bool isOpenPopup(const Node* node) {
    return node->isVisible() && (dynamic_cast<const BasicPopLayer*>(node) || dynamic_cast<const ChatWith*>(node));
}

/// The text on one line, in pieces.
std::vector<std::string> cutLine(const std::string& text) {
    // One piece is there from the start, so even an empty text has a front for
    // `showAnounceContent`.
    std::vector<std::string> pieces(1);
    size_t length = 0;
    for (const std::string& character : utf8::characters(text)) {
        // The 41st character opens a new piece and counts as its first: 85 characters give pieces
        // of 40, 40 and 5.
        if (length++ == LongestPiece) {
            pieces.emplace_back();
            length = 1;
        }
        pieces.back() += character == "\n" ? " " : character;
    }
    return pieces;
}

}  // namespace

void BaseLayer::enableAnounce(bool on) {
    if (on) {
        // The bar must come first, because `addAnounceContent` takes its size from it.
        addAnounceBar();
        addAnounceContent();
    }
    setReadAnounceTimer(on);
    if (!on) removeAnounceBar();
}

void BaseLayer::setReadAnounceTimer(bool on) {
    // Removed in either case, so switching on again starts a full interval anew.
    unschedule(&BaseLayer::retrieveAnounce);
    if (on) schedule(&BaseLayer::retrieveAnounce, CheckInterval);
}

// The bar has no parent yet; `addAnounceContent` puts it into the clip view.
void BaseLayer::addAnounceBar() {
    if (anounceBar) return;
    anounceBar = Sprite::create("anounce/background.png");
    anounceBar->setAnchor({0, 0});
    anounceBar->setOpacity(50);
    anounceBar->setVisible(false);
}

void BaseLayer::removeAnounceBar() {
    if (anounceBar) anounceBar->removeAllChildren();
}

void BaseLayer::addAnounceContent() {
    Size size = anounceBar->getSize();
    // On a second entry the view of the first one is still a child and would stay beside the new
    // one.
    if (anounceView) anounceView->removeFromParent();
    anounceLabel = createAlignedStrokeLabel("  ", {255, 255, 0}, FontSize, size, Align::Left, VerticalAlign::Top);
    anounceBar->addChild(anounceLabel, 1);
    anounceView = ClipNode::create(size);
    anounceView->setAnchor({0, 0});
    anounceView->setPosition(-size.width / 2, 195);
    anounceView->addChild(anounceBar);
    addChild(anounceView, TopZ);
    schedule(&BaseLayer::keepAnounceBehindPopups);
}

/// No fixed z would do: some pop-ups lie lower than some of the screen's own buttons.
void BaseLayer::keepAnounceBehindPopups() {
    if (!anounceBar->isVisible()) return;
    int z = TopZ;
    // Starting from `TopZ` each time lets the bar rise again once the pop-ups are gone. With open
    // pop-ups at 500 and 300 it goes to 299, below both.
    for (const Ref<Node>& child : getChildren())
        if (isOpenPopup(child)) z = std::min(z, child->getZ() - 1);
    if (z != anounceView->getZ()) anounceView->setZ(z);
}

void BaseLayer::removeAnounceContent() {
    if (anounceLabel) anounceLabel->removeFromParent();
    anounceLabel = nullptr;
}

// Without news the timer simply runs on. With news it rests until `showAnounceItem` has emptied
// the queue and starts it again.
void BaseLayer::retrieveAnounce() {
    FieldMapList rows;
    AnounceReader::getInstance()->retrieveAnounceList(rows);
    if (!parseAnounceContent(rows)) return;
    // Another round during the show would clear the queue and move the running line back to its
    // start.
    setReadAnounceTimer(false);
    showAnounceList();
}

bool BaseLayer::parseAnounceContent(const FieldMapList& rows) {
    anounceQueue.clear();
    for (const FieldMap& row : rows) anounceQueue.push_back(row.text("Congratulation") + " " + row.text("content"));
    return !anounceQueue.empty();
}

// Each line calls this again at the end of its actions, so the queue empties one line at a time.
void BaseLayer::showAnounceItem() {
    if (anounceQueue.empty()) {
        anounceBar->setVisible(false);
        setReadAnounceTimer(true);
        return;
    }
    std::string line = anounceQueue.front();
    anounceQueue.pop_front();
    showAnounceContent(line);
}

void BaseLayer::showAnounceContent(const std::string& line) {
    if (!anounceLabel) return;
    float barWidth = anounceBar->getSize().width;
    anounceLabel->setAnchor({0, 0});
    // Starts just beyond the right edge, where the clip view hides it.
    anounceLabel->setPosition(barWidth, LineHeight);
    const std::vector<std::string> pieces = cutLine(line);
    resetStrokeLabelText(anounceLabel, pieces.front());
    anounceBar->setVisible(true);

    float width = anounceLabel->getSize().width;
    for (size_t i = 1; i < pieces.size(); ++i) {
        StrokeLabel* piece = createStrokeLabel(pieces[i], anounceLabel->textColor, FontSize, OutlineWidth);
        piece->setAnchor({0, 0});
        // Neighbours overlap by 4 points, an outline's width for each of the two. After a first
        // piece 500 wide the next stands at 496; if that is 300 wide, the line measures 796.
        piece->setPosition(width - 2 * OutlineWidth, 0);
        // As children of the label the further pieces move along with it, so one action is enough
        // for the whole line.
        anounceLabel->addChild(piece);
        width = piece->getPosition().x + piece->getSize().width;
    }
    // What is left of the bar beside the line, negative for a long one. In a bar of 600, a line of
    // 400 leaves 200 and rests centred at 100, then leaves to the left within 8 seconds. A line of
    // 1000 rests with its beginning at the left edge, and its end passes by during the 20 seconds
    // of the last move.
    int room = int(barWidth - width);
    anounceLabel->runAction(Action::sequence({
        Action::easeMoveTo(SlideSeconds, {std::max(room, 0) / 2.0f, LineHeight}),
        Action::wait(RestSeconds),
        Action::moveTo(width / PointsPerSecond, {-width, LineHeight}),
        Action::call(this, &BaseLayer::showAnounceItem),
    }));
}
