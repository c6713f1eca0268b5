#pragma once

#include <string>

#include "engine/text/Label.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/widgets/StrokeLabel.h"

// The labels of all screens. They use the game's one font; outlines are black.

Label* createLabel(const std::string& text, Color color, int size);
Label* createAlignedLabel(const std::string& text, Color color, int size, Size box, Align align,
                          VerticalAlign verticalAlign);

/// The outline is `width` points wide, 1 for small texts.
StrokeLabel* createStrokeLabel(const std::string& text, Color color, int size, float width);
StrokeLabel* createAlignedStrokeLabel(const std::string& text, Color color, int size, Size box, Align align,
                                      VerticalAlign verticalAlign);
/// White, size 24: createFormatStrokeLabel("NO . %i", rank).
StrokeLabel* createFormatStrokeLabel(const char* format, int value);

/// On a parent, centred on the point.
StrokeLabel* addCenteredStrokeLabel(Node* parent, const std::string& text, Color color, int size, Point point,
                                    int z = 0);
/// Makes a node that is wider than its room smaller, about its anchor: for names and other texts of any length.
void shrinkToWidth(Node* node, float width);

// On a parent, their left end at the point.
StrokeLabel* addStrokeLabelAt(Node* parent, const std::string& text, Color color, int size, Point point, int z);
StrokeLabel* addAlignedStrokeLabelAt(Node* parent, const std::string& text, Color color, int size, Point point,
                                     Size box, Align align, VerticalAlign verticalAlign, int z);
Label* addLabelAt(Node* parent, const std::string& text, Color color, int size, Point point, int z);

/// Puts a label of the new text in the old one's place, and into the caller's pointer.
void resetStrokeLabelText(StrokeLabel*& label, const std::string& text);

// Rows: labels side by side, the first with its left end at the point, each further one 6 points after the one before.
// They give back the first label.
StrokeLabel* addPlistCaptionRow(Node* parent, const std::string& file, const std::string& key, const std::string& value,
                                Point point, Color captionColor, Color valueColor);
StrokeLabel* addDictCaptionRow(Node* parent, const Dictionary* dictionary, const std::string& key,
                               const std::string& value, Point point, Color captionColor, Color valueColor);
StrokeLabel* addCaptionValuesRow(Node* parent, const std::string& file, const std::string& key,
                                 const std::string& first, const std::string& second, Point point, Color captionColor,
                                 Color firstColor, Color secondColor, int size, int z);
StrokeLabel* addThreeStrokeLabels(Node* parent, const std::string& first, const std::string& second,
                                  const std::string& third, Point point, Color firstColor, Color secondColor,
                                  Color thirdColor, int size);
/// Also tells where the row ends.
StrokeLabel* addThreeStrokeLabelsEndX(Node* parent, const std::string& first, const std::string& second,
                                      const std::string& third, Point point, int& endX, Color firstColor,
                                      Color secondColor, Color thirdColor, int size);
StrokeLabel* addStrokePair(Node* parent, const std::string& first, const std::string& second, Point point,
                           Color firstColor, Color secondColor, int size);
/// The same; gives back the second label.
StrokeLabel* addStrokePairValue(Node* parent, const std::string& first, const std::string& second, Point point,
                                Color firstColor, Color secondColor, int size);

// Two nodes of any kind side by side, centred on the point or starting there.
void layoutPairCentered(Node* parent, Point point, Node* first, Node* second, float gap);
void layoutPair(Node* parent, Point point, Node* first, Node* second, float gap);
