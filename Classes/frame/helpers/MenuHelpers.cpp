/*
 * Builds the buttons of the game's menus, each from a normal and a selected picture, a target with
 * the method to call, and a position. Every builder ends in createItem; the ones for png and jpg
 * only turn a base name into two whole paths on the way. Builders with a caption first make the
 * plain button, then lay an outlined label on it as its child, so that the two move together. The
 * item comes back without a parent, and the caller puts it into a menu.
 */
#include "frame/helpers/MenuHelpers.h"

#include "frame/helpers/LabelHelpers.h"

namespace {

// Takes whole picture paths, ending included; the builders that work with a base name have added
// it by now.
CustomMenuItem* createItem(Object* target, const std::string& normal, const std::string& selected,
                           Method<Node*> selector, Point position) {
    auto* item = new CustomMenuItem(normal, selected);
    item->setAction(target, selector);
    item->setPosition(position);
    return item;
}

// The caption's place is worked out from the item's size, so the item must have its pictures
// already. `shift` moves the caption to the right of the middle.
void addCaption(CustomMenuItem* item, StrokeLabel* caption, int z, float shift = 0) {
    Size size = item->getSize();
    caption->setPosition(size.width / 2 + shift, size.height / 2);
    item->addChild(caption, z);
}

}  // namespace

// Types 4 and 5 get the common button here, unlike in createDictTextButton. The caption is white
// and of size 24, from the defaults of createPngCaptionItem.
CustomMenuItem* createTextButton(Object* target, const std::string& file, const std::string& key,
                                 Method<Node*> selector, Point position, int type) {
    std::string base = type == 3 ? "button/cardgroup" : "button/btn";
    return createPngCaptionItem(target, base, selector, getPlistText(file, key), position);
}

CustomMenuItem* createDictTextButton(Object* target, const Dictionary* dictionary, const std::string& key,
                                     Method<Node*> selector, Point position, int type) {
    // A base needs two pictures, because createPngMenuItem adds the pressed one: type 4 uses
    // "task/bigbtn.png" and "task/bigbtndown.png".
    std::string base = type == 3   ? "button/cardgroup"
                       : type == 4 ? "task/bigbtn"
                       : type == 5 ? "button/arena"
                                   : "button/btn";
    CustomMenuItem* item = createPngMenuItem(target, base, selector, position);
    // The wide button has room for size 30. The caption lies at z 10 here, where the other
    // builders use 1, so anything added to the button between the two is covered by it.
    addCaption(item, createStrokeLabel(getDictText(dictionary, key), Color::White, type == 3 ? 30 : 24, 2), 10);
    return item;
}

CustomMenuItem* createMenuItem(Object* target, const std::string& picture, Method<Node*> selector) {
    return createItem(target, picture, picture, selector, {});
}

// Both states load the same file, so the pressed look comes only from the changes to the selected
// picture below.
CustomMenuItem* createPngPressItem(Object* target, const std::string& base, Method<Node*> selector, Point position) {
    CustomMenuItem* item = createPngItemPair(target, base, base, selector, position);
    Node* pressed = item->getSelectedPicture();
    // 210 of 255 leaves about 82 percent of the brightness.
    pressed->setColor({210, 210, 210});
    // Added to the present position, not set, so that the picture keeps the place that the item
    // gave it and moves by just 2 points each way.
    pressed->setPosition(pressed->getPosition() + Point(2, -2));
    return item;
}

CustomMenuItem* createPngMenuItem(Object* target, const std::string& base, Method<Node*> selector, Point position) {
    return createPngItemPair(target, base, base + "down", selector, position);
}

// For pairs whose pressed picture does not follow the "down" naming, or is the same file as the
// normal one.
CustomMenuItem* createPngItemPair(Object* target, const std::string& normalBase, const std::string& selectedBase,
                                  Method<Node*> selector, Point position) {
    return createItem(target, normalBase + ".png", selectedBase + ".png", selector, position);
}

// The point without a name is the anchor from the declaration. It has no effect here, whereas
// createJpgCaptionItem applies it.
CustomMenuItem* createPngCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                     const std::string& caption, Point position, Point, Color color) {
    CustomMenuItem* item = createPngMenuItem(target, base, selector, position);
    addCaption(item, createStrokeLabel(caption, color, 24, 2), 1);
    return item;
}

CustomMenuItem* createPngCaptionItemSized(Object* target, const std::string& base, Method<Node*> selector,
                                          const std::string& caption, Point position, int size) {
    CustomMenuItem* item = createPngMenuItem(target, base, selector, position);
    addCaption(item, createStrokeLabel(caption, Color::White, size, 2), 1);
    return item;
}

CustomMenuItem* createPngIconCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                         const std::string& caption, Point position, int size) {
    CustomMenuItem* item = createPngMenuItem(target, base, selector, position);
    // The text is aligned left inside a box of 56 by 52, and it is the box, not the text, that
    // addCaption centres.
    StrokeLabel* label =
        createAlignedStrokeLabel(caption, Color::White, size, {56, 52}, Align::Left, VerticalAlign::Center);
    // Size 24 moves 5 points to the right: on a button 120 wide the caption goes to x 65, at other
    // sizes to x 60.
    addCaption(item, label, 1, size == 24 ? 5 : 0);
    return item;
}

CustomMenuItem* createJpgMenuItem(Object* target, const std::string& base, Method<Node*> selector, Point position) {
    return createItem(target, base + ".jpg", base + "down.jpg", selector, position);
}

// The same picture serves both states, so a press does not show.
CustomMenuItem* createJpgSingleItem(Object* target, const std::string& base, Method<Node*> selector, Point position) {
    return createItem(target, base + ".jpg", base + ".jpg", selector, position);
}

CustomMenuItem* createJpgCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                     const std::string& caption, Point position, Point anchor, Color color) {
    CustomMenuItem* item = createJpgMenuItem(target, base, selector, position);
    // The anchor decides which point of the button lies on the position. The caption is placed by
    // the button's size alone, so it needs no correction for another anchor.
    item->setAnchor(anchor);
    addCaption(item, createStrokeLabel(caption, color, 24, 2), 1);
    return item;
}

CustomMenuItem* createJpgCaptionItemSized(Object* target, const std::string& base, Method<Node*> selector,
                                          const std::string& caption, Point position, int size) {
    CustomMenuItem* item = createJpgMenuItem(target, base, selector, position);
    addCaption(item, createStrokeLabel(caption, Color::White, size, 2), 1);
    return item;
}
