#pragma once

#include "frame/FieldMap.h"

/// Collects the news of other players.
class AnounceReader {
public:
    static AnounceReader* getInstance() {
        static AnounceReader reader;
        return &reader;
    }
    void retrieveAnounceList(FieldMapList& rows) { rows.clear(); }
};
