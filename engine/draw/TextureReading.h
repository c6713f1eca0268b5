#pragma once

namespace textures {

/// Pictures that `load` still reads in the background. A game that is stepped by hand waits for them.
int getReadingCount();

}  // namespace textures
