#include "engine/base/Memory.h"

#include <malloc.h>

void returnFreeMemory() {
    // Android's allocator does so by itself.
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}
