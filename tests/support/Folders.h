#pragma once

/// Where the build has put what the game is given, and where the sources of it lie. Both end with their separator.
extern const char* const AssetFolder;
extern const char* const ResourceFolder;
