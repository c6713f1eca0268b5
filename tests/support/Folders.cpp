#include "support/Folders.h"

const char* const AssetFolder = ASSETS;
const char* const ResourceFolder = RESOURCES;
