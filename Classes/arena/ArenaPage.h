#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class RowList;

/// A pop-up of the arena that fills the screen: it is there at once, with a title and a way back.
class ArenaPage : public BasicPopLayer {
protected:
    ArenaPage() { touchPriority = BeforePanel; }

    /// What each page's entry begins with. `titlePoint` is the title's left end.
    void enterPage(const std::string& background, const std::string& title, Point titlePoint = {-543, 277});
    virtual void close() { exitAction(this); }
    /// Its rows are made as they come into sight. The window counts on the stage.
    RowList* addList(Rect window);
    /// The size of a row's picture, with the gap under it.
    static Size getPitch(const std::string& rowPicture);

    /// Its buttons are placed on the stage.
    CustomMenu* topMenu = nullptr;
};
