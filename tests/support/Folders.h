#pragma once

#include <sys/resource.h>

#include <string>

/// Where the build has put what the game is given, and where the sources of it lie. Both end with their separator.
extern const char* const AssetFolder;
extern const char* const ResourceFolder;

/// An empty folder that the game writes in, for as long as this lives.
class WritableFolder {
public:
    WritableFolder();
    ~WritableFolder();
    WritableFolder(const WritableFolder&) = delete;

    /// With its separator.
    const std::string path;
};

/// A phone whose storage is full: while it lives, this process can write no file beyond a size.
class FullDisk {
public:
    explicit FullDisk(rlim_t size = 4096);
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;

private:
    rlimit before;
};
