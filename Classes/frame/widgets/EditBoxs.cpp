/*
 * Makes an edit box on the given frame picture, in the session's font at size 22, and adds it to
 * the parent, which must not be null.
 */
#include "frame/widgets/EditBoxs.h"

#include "frame/session/BaseInfo.h"

EditBox* EditBoxs::editboxcreate(Node* parent, Size size, const std::string& background, Point position,
                                 const std::string& placeholder, int touchPriority, int maxLength) {
    EditBox* box = EditBox::create(size, background, baseInfo.fontName, 22);
    box->setPosition(position);
    box->setPlaceholder(placeholder);
    box->setTouchPriority(touchPriority);
    box->setMaxLength(maxLength);
    parent->addChild(box);
    return box;
}
