#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;

/// The poster of the running event, which the world map shows once a day: it leads to the event's ranking, its rewards
/// and those of the event that it belongs to. Without a picture for the event it leaves at once, unseen.
class WorldNotice : public BasicPopLayer {
public:
    WorldNotice(std::string eventId, std::string parentEventId);

    void onEnter() override;
    void onEntered() override;

private:
    enum BTNSELECT { ParentRules = -10, Rules = -11, Ranking = -12, Close = -13 };

    void createCButton(CustomMenu* menu, Point point, BTNSELECT tag, const std::string& captionKey,
                       const std::string& id);
    void menuCallback(CustomMenuItem* item);

    std::string eventId;
    std::string parentEventId;
    Ref<Dictionary> eventTexts;
};
