#pragma once

#include "frame/BaseLayer.h"

/// Renews a lost session in the background.
class SessionLayer : public BaseLayer {};
