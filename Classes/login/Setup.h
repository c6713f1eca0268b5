#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class CustomMenu;
class Dictionary;

/// The settings: music, sounds and the help button, each on or off. A tap works at once and is remembered on this
/// device.
class Setup : public BasicPopLayer {
public:
    void onEnter() override;

private:
    enum Row { Music, Effect, Help, RowCount };

    void createRow(Row row, const Dictionary* texts);
    void addChoice(Row row, bool on, const std::string& caption);
    /// The middle of a row's button.
    Point placeOf(int row, bool on) const;
    void addText(const std::string& text, Color color, int size, Point point);

    void choose(Node* button);
    static void apply(Row row, bool on);
    void close() { removeFromParent(); }

    CustomMenu* menu = nullptr;
    Sprite* background = nullptr;
    Size rowSize;
    /// On the present choice of each row.
    Sprite* marks[RowCount] = {};
};
