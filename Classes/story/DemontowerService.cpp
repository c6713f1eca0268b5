#include "story/DemontowerService.h"

#include "protocol/message.pb.h"

bool DemontowerService::getMyTower() {
    return ask(makeRequest(24, 2000));
}
