/*
 * Ties a temporary folder and a limit on file sizes to the life of an object: the constructors set
 * them up, the destructors delete the folder and put the limit back.
 */
#include "support/Folders.h"

#include <signal.h>
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>

#include "engine/base/Files.h"

const char* const AssetFolder = ASSETS;
const char* const ResourceFolder = RESOURCES;

static std::string makeFolder() {
    // mkdtemp replaces the six X in place, which gives each folder a name of its own.
    std::string name = (std::filesystem::temp_directory_path() / "velmora-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder to write in");
    return name + "/";
}

WritableFolder::WritableFolder() : path(makeFolder()) {
    files::setWritableFolder(path);
}

WritableFolder::~WritableFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

FullDisk::FullDisk(rlim_t size) {
    signal(SIGXFSZ, SIG_IGN);  // writing fails instead
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit drops. An unprivileged process that lowered its hard limit could not
    // raise it again in the destructor.
    const rlimit full{size, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
}

FullDisk::~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
}
