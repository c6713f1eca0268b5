#pragma once

#include "engine/stage/Node.h"

/// The bar that blinks where typed text goes. Hidden until somebody shows it.
Node* createTextCursor(Size size);
