#pragma once

#include <string>
#include <vector>

#include "engine/stage/Layer.h"
#include "frame/app/FactorManage.h"

class CustomMenuItem;
class Menu;
class Sprite;
class TouchHelper;

/// A bar that folds out: its arrow slides shortcuts to other screens out to the left. What a choice does is up to the
/// owner: it leads there, or the card-group target hears of it. No screen has one so far.
///
/// Leaving the stage folds it up.
class DropDownList : public Layer {
public:
    static DropDownList* getInstance();
    static DropDownList* create(Sprite* background, Size size);

    /// Three at most: recruitment, training, card groups.
    void addMenuItem(const std::string& normal, const std::string& selected);
    /// Hears the next choice in place of all else, once.
    virtual void setTarget(Object* target, Method<Node*> selector) { nextTarget = Callback<Node*>(target, selector); }
    /// Hears the choices unless `setBSave` has them lead to their screen. Both get the bar.
    void setTargetCardGroup(Object* target, Method<Node*> selector) {
        cardGroupTarget = Callback<Node*>(target, selector);
    }
    void setBSave(bool switches) { saveMode = switches; }
    /// Lets a touch in the lower right corner of the screen fold the bar up.
    void setBtouch(bool closes) { cornerCloseEnabled = closes; }
    bool getBtouch() const { return cornerCloseEnabled; }

    /// The screen that the bar is shown on; its shortcut stays hidden.
    void setCurTag(NextScene screen) { curTag = int(screen); }
    int getSelectedIndex() const { return selectedIndex; }
    void setSelectedIndex(int tag) { selectedIndex = tag; }
    /// Shows the shortcut of `getSelectedIndex` again and hides this one.
    void resortMenuItem(NextScene screen);
    void showMenu();
    void hideMenu();
    void switchScene() { FactorManage::switchScene(NextScene(selectedTag)); }
    void onClose();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

private:
    DropDownList(Sprite* background, Size size);

    void onOpen();
    void onSelected(CustomMenuItem* item);
    void foldUp();
    void playBoom();

    Menu* menu;
    Sprite* arrow;
    std::vector<CustomMenuItem*> items;
    Ref<TouchHelper> touchHelper;
    Callback<Node*> nextTarget;
    Callback<Node*> cardGroupTarget;
    int selectedIndex = 0;
    int selectedTag = 0;
    int curTag = -1;
    bool saveMode = false;
    bool cornerCloseEnabled = false;
    bool open = false;
};
