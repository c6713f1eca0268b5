/*
 * Creates plain and outlined labels, and places them singly, in pairs or in rows. The outlined
 * ones pass through outline, and the row functions pass through addRow, differing in where their
 * texts come from and which label they give back. A label's text is changed by building a new
 * label in its place, so callers must go on with the pointer that resetStrokeLabelText updates.
 * Labels placed by addStrokeLabelAt and the rows have their left edge at the given point.
 */
#include "frame/helpers/LabelHelpers.h"

#include <cstdio>
#include <initializer_list>

#include "frame/session/BaseInfo.h"

namespace {

constexpr int RowGap = 6;
constexpr int RowSize = 24;

// Refers to the text instead of copying it, so it must not outlive the call that it is built for.
struct RowText {
    const std::string& text;
    Color color;
};

/// Gives back the first and the last label of the row.
std::pair<StrokeLabel*, StrokeLabel*> addRow(Node* parent, std::initializer_list<RowText> texts, Point point, int size,
                                             int z = 0) {
    StrokeLabel* first = nullptr;
    StrokeLabel* last = nullptr;
    for (const RowText& text : texts) {
        // Each label starts a gap after the one before: at 100 with a width of 50, the next stands
        // at 156. Fractions are cut off, which keeps later labels at whole positions.
        if (last) point.x = int(last->getPosition().x + last->getSize().width + RowGap);
        last = addStrokeLabelAt(parent, text.text, text.color, size, point, z);
        if (!first) first = last;
    }
    return {first, last};
}

StrokeLabel* outline(Label* label, Color color, float width) {
    return StrokeLabel::create(label, Color::Black, color, width, false);
}

/// With the hard edges that an outlined text has, a smaller one would lose whole strokes.
void smoothTexts(Node* node) {
    auto* label = dynamic_cast<StrokeLabel*>(node);
    // An outlined label ends the descent. Other nodes pass the call on to their children, so a
    // container of several labels can be shrunk as well.
    if (label && label->outlineSprite) return label->outlineSprite->getTexture()->setNearest(false);
    for (const Ref<Node>& child : node->getChildren()) smoothTexts(child);
}

}  // namespace

Label* createLabel(const std::string& text, Color color, int size) {
    Label* label = Label::create(text, baseInfo.fontName, size);
    label->setColor(color);
    return label;
}

Label* createAlignedLabel(const std::string& text, Color color, int size, Size box, Align align,
                          VerticalAlign verticalAlign) {
    Label* label = Label::create(text, baseInfo.fontName, size, box, align, verticalAlign);
    label->setColor(color);
    return label;
}

StrokeLabel* createStrokeLabel(const std::string& text, Color color, int size, float width) {
    // Text of size 18 or less gets an outline of 1, whatever width the caller asks for.
    return outline(createLabel(text, color, size), color, size <= 18 ? 1 : width);
}

StrokeLabel* createAlignedStrokeLabel(const std::string& text, Color color, int size, Size box, Align align,
                                      VerticalAlign verticalAlign) {
    // Here the thin outline is for sizes below 18: 17 gets 1, and 18 gets 2.
    return outline(createAlignedLabel(text, color, size, box, align, verticalAlign), color, size < 18 ? 1 : 2);
}

StrokeLabel* createFormatStrokeLabel(const char* format, int value) {
    // The format must take exactly one int. A result longer than 63 characters is cut off, not
    // written past the end.
    char text[64];
    std::snprintf(text, sizeof text, format, value);
    return createStrokeLabel(text, Color::White, 24, 2);
}

StrokeLabel* addCenteredStrokeLabel(Node* parent, const std::string& text, Color color, int size, Point point, int z) {
    StrokeLabel* label = createStrokeLabel(text, color, size, 2);
    // The anchor stays at its default; addStrokeLabelAt builds on this function and moves it
    // afterwards.
    label->setPosition(point);
    parent->addChild(label, z);
    return label;
}

void shrinkToWidth(Node* node, float width) {
    // A node 200 wide in a room of 150 gets the scale 0.75. One that fits gets 1, which also
    // undoes an earlier shrinking and replaces any other scale it had.
    node->setScale(node->getSize().width > width ? width / node->getSize().width : 1);
    if (node->getScale() < 1) smoothTexts(node);
}

StrokeLabel* addStrokeLabelAt(Node* parent, const std::string& text, Color color, int size, Point point, int z) {
    StrokeLabel* label = addCenteredStrokeLabel(parent, text, color, size, point, z);
    // With this anchor the point marks the left edge at half height, so a longer text grows to the
    // right alone.
    label->setAnchor({0, 0.5f});
    return label;
}

StrokeLabel* addAlignedStrokeLabelAt(Node* parent, const std::string& text, Color color, int size, Point point,
                                     Size box, Align align, VerticalAlign verticalAlign, int z) {
    StrokeLabel* label = createAlignedStrokeLabel(text, color, size, box, align, verticalAlign);
    label->setAnchor({0, 0.5f});
    label->setPosition(point);
    parent->addChild(label, z);
    return label;
}

Label* addLabelAt(Node* parent, const std::string& text, Color color, int size, Point point, int z) {
    Label* label = createLabel(text, color, size);
    label->setAnchor({0, 0.5f});
    label->setPosition(point);
    parent->addChild(label, z);
    return label;
}

// Takes the pointer by reference because the label is replaced: the caller's pointer then names
// the new one, while other copies still name the old.
void resetStrokeLabelText(StrokeLabel*& label, const std::string& text) {
    Node* parent = label ? label->getParent() : nullptr;
    // Does nothing for a null label or one without a parent, so the old text remains.
    if (!parent) return;
    // Keeps the old label alive after its removal, as its order and tag are still read in the last
    // line.
    Ref<StrokeLabel> old = label;
    Label* source = Label::create(text, old->sourceFontName, old->sourceFontSize);
    label = outline(source, old->textColor, old->strokeSize);
    // Place, opacity and visibility are carried over, but not the scale; showTime therefore
    // shrinks the new label again.
    label->setAnchor(old->getAnchor());
    label->setPosition(old->getPosition());
    label->setOpacity(old->getOpacity());
    label->setVisible(old->isVisible());
    parent->removeChild(old);
    parent->addChild(label, old->getZ(), old->getTag());
}

// Gives back the caption, not the value. To change the value later, take the label that
// addStrokePairValue returns.
StrokeLabel* addPlistCaptionRow(Node* parent, const std::string& file, const std::string& key, const std::string& value,
                                Point point, Color captionColor, Color valueColor) {
    return addStrokePair(parent, getPlistText(file, key), value, point, captionColor, valueColor, RowSize);
}

StrokeLabel* addDictCaptionRow(Node* parent, const Dictionary* dictionary, const std::string& key,
                               const std::string& value, Point point, Color captionColor, Color valueColor) {
    return addStrokePair(parent, getDictText(dictionary, key), value, point, captionColor, valueColor, RowSize);
}

StrokeLabel* addCaptionValuesRow(Node* parent, const std::string& file, const std::string& key,
                                 const std::string& first, const std::string& second, Point point, Color captionColor,
                                 Color firstColor, Color secondColor, int size, int z) {
    // Held in a variable because the row refers to the text without copying it.
    std::string caption = getPlistText(file, key);
    return addRow(parent, {{caption, captionColor}, {first, firstColor}, {second, secondColor}}, point, size, z).first;
}

StrokeLabel* addThreeStrokeLabels(Node* parent, const std::string& first, const std::string& second,
                                  const std::string& third, Point point, Color firstColor, Color secondColor,
                                  Color thirdColor, int size) {
    return addRow(parent, {{first, firstColor}, {second, secondColor}, {third, thirdColor}}, point, size).first;
}

StrokeLabel* addThreeStrokeLabelsEndX(Node* parent, const std::string& first, const std::string& second,
                                      const std::string& third, Point point, int& endX, Color firstColor,
                                      Color secondColor, Color thirdColor, int size) {
    auto row = addRow(parent, {{first, firstColor}, {second, secondColor}, {third, thirdColor}}, point, size);
    // The right end of the third label, without its fraction, so that the caller can continue the
    // line: at 300 with a width of 42.5 it is 342.
    endX = int(row.second->getPosition().x + row.second->getSize().width);
    return row.first;
}

StrokeLabel* addStrokePair(Node* parent, const std::string& first, const std::string& second, Point point,
                           Color firstColor, Color secondColor, int size) {
    return addRow(parent, {{first, firstColor}, {second, secondColor}}, point, size).first;
}

// Lays out the same row as addStrokePair but gives back the second label, for values that change
// while the caption stays.
StrokeLabel* addStrokePairValue(Node* parent, const std::string& first, const std::string& second, Point point,
                                Color firstColor, Color secondColor, int size) {
    return addRow(parent, {{first, firstColor}, {second, secondColor}}, point, size).second;
}

void layoutPairCentered(Node* parent, Point point, Node* first, Node* second, float gap) {
    // Widths of 100 and 50 with a gap of 10 make 160, so the pair starts 80 to the left of the
    // point.
    float width = first->getSize().width + gap + second->getSize().width;
    layoutPair(parent, point - Point(width / 2, 0), first, second, gap);
}

// Changes the anchors of both nodes and adds them to the parent, so they must not have a parent
// yet. Their sizes must be final, as the second is placed by the width of the first and does not
// move if that changes later.
void layoutPair(Node* parent, Point point, Node* first, Node* second, float gap) {
    first->setAnchor({0, 0.5f});
    first->setPosition(point);
    parent->addChild(first);
    second->setAnchor({0, 0.5f});
    second->setPosition(point + Point(first->getSize().width + gap, 0));
    parent->addChild(second);
}
