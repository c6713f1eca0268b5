#pragma once

#include "frame/ServiceBase.h"

class LoginService : public NetworkService<LoginService> {};
