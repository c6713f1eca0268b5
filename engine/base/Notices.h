#pragma once

#include <string>

#include "engine/base/Method.h"

/// Named notices between objects that do not know each other. Delivered inside `post`; observers are not held.
namespace notices {

void observe(Object* observer, Method<Object*> method, const std::string& name);
/// Removes this observer's registration only, not that of another object with the same name.
void stopObserving(Object* observer, const std::string& name);
void post(const std::string& name, Object* object = nullptr);

}  // namespace notices
