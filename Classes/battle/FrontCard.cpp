#include "battle/FrontCard.h"

FrontCard::FrontCard(bool userFlag, bool autoreleased) : userFlag(userFlag) {
    if (autoreleased) autorelease();
}
