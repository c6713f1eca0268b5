#pragma once

#include <string>

/// Small notes of the current player on this device: when something was last looked at, the last world zone, and a
/// number for each day's business (such as the day on which a notice was last shown). One note for each key.
/// Only the sign-in comes here so far, to set the zone back and to read when the notices were looked at.
class CommonBase {
public:
    std::string getLook(std::string lookType);
    void setLook(std::string lookType, std::string lookTime);

    std::string getLastWorldZone();
    void setLastWorldZone(std::string zone);

    /// 0 when there is none.
    int getDay(std::string type);
    void setDay(std::string type, int value);
};
