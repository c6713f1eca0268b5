#pragma once

#include "engine/base/Object.h"
#include "frame/session/FieldMap.h"

/// Asks the server for news every 15 seconds, whatever scene is shown, and keeps every row twice: for the news bar and
/// for the notice tab of the chat. Whoever takes a list empties it; the newest 200 rows wait. A server may tell each
/// row once, or all that are current each time: what the last reply held is no news.
///
/// News about another player's card become a line of congratulation: "Congratulation" says who did what, "content"
/// names the card. Other rows have no "Congratulation".
class AnounceReader : public Object {
public:
    static AnounceReader* getInstance();

    /// Begins the 15 seconds anew.
    void startReadAnounceTimer();
    void stopReadAnounceTimer();

    void retrieveAnounceList(FieldMapList& rows);
    void retrieveAnounceTmp(FieldMapList& rows);
    /// Drops the rows that wait, and what the last reply held.
    void clear();

    /// Makes a line of congratulation of a server's row about a card; leaves others alone.
    static void congratulate(FieldMap& row);

private:
    AnounceReader() = default;
    void readAnounceData();
    void readAnounceDataOk();

    FieldMapList lastReply;
    FieldMapList vmapAnounceList;
    FieldMapList vmapAnounceTmp;
};
