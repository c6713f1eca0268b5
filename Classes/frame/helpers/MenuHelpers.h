#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/widgets/CustomMenuItem.h"

// The game's buttons. `base` names a picture without its ending: "common/close" is "common/close.png", and pressed
// "common/closedown.png". The position counts in the menu that the button goes into.

/// A caption by key on a standard button: type 3 is the wide one, any other the common one.
CustomMenuItem* createTextButton(Object* target, const std::string& file, const std::string& key,
                                 Method<Node*> selector, Point position, int type);
/// The same from a dictionary; types 4 (big) and 5 (arena) have pictures of their own here.
CustomMenuItem* createDictTextButton(Object* target, const Dictionary* dictionary, const std::string& key,
                                     Method<Node*> selector, Point position, int type);
/// One picture, whole path, for both states; not placed yet.
CustomMenuItem* createMenuItem(Object* target, const std::string& picture, Method<Node*> selector);
/// One picture that darkens and sinks when pressed.
CustomMenuItem* createPngPressItem(Object* target, const std::string& base, Method<Node*> selector, Point position);
CustomMenuItem* createPngMenuItem(Object* target, const std::string& base, Method<Node*> selector, Point position);
CustomMenuItem* createPngItemPair(Object* target, const std::string& normalBase, const std::string& selectedBase,
                                  Method<Node*> selector, Point position);
/// The button stays centred on its position whatever the anchor says.
CustomMenuItem* createPngCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                     const std::string& caption, Point position, Point anchor = {0.5f, 0.5f},
                                     Color color = Color::White);
CustomMenuItem* createPngCaptionItemSized(Object* target, const std::string& base, Method<Node*> selector,
                                          const std::string& caption, Point position, int size);
/// For buttons with an icon on their left: the caption wraps in a small box.
CustomMenuItem* createPngIconCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                         const std::string& caption, Point position, int size);

// The same with ".jpg" pictures. Here the anchor counts.
CustomMenuItem* createJpgMenuItem(Object* target, const std::string& base, Method<Node*> selector, Point position);
CustomMenuItem* createJpgSingleItem(Object* target, const std::string& base, Method<Node*> selector, Point position);
CustomMenuItem* createJpgCaptionItem(Object* target, const std::string& base, Method<Node*> selector,
                                     const std::string& caption, Point position, Point anchor = {0.5f, 0.5f},
                                     Color color = Color::White);
CustomMenuItem* createJpgCaptionItemSized(Object* target, const std::string& base, Method<Node*> selector,
                                          const std::string& caption, Point position, int size);
