#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// Lists the cards that a card can be trained with, and where the player finds them. A button on each row leads there.
class NeedInfo : public BasicPopLayer {
public:
    /// Material for stars, or for skills.
    NeedInfo(int touchPriority, std::string cardId, bool forSkills);

    void onEnter() override;

private:
    FieldMapList findSources();
    void createRow();
    void addCard(const FieldMap& source, float y);
    void addSkills(const FieldMap& source, float y);
    void close() { exitAction(this); }
    void menuCallback(Node* button);

    std::string cardId;
    bool forSkills;
    FieldMap trainedCard;
    FieldMapList sources;
    size_t rowIndex = 0;
    Node* container = nullptr;
    Node* menu = nullptr;
};
