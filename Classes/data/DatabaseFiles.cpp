#include "data/DatabaseFiles.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "frame/session/BaseInfo.h"

static void installDatabase(const std::string& name) {
    const std::filesystem::path target = baseInfo.writablePath + name;
    std::error_code error;
    // Asking for a database that is not there leaves an empty file.
    const auto size = std::filesystem::file_size(target, error);
    if (!error && size > 0) return;

    const auto given = files::read(name);
    if (!given) return logLine("%s is not among the assets", name.c_str());

    const std::filesystem::path copy = target.string() + ".new";
    std::ofstream file(copy, std::ios::binary);
    file.write(given->data(), given->size());
    file.close();
    if (file) std::filesystem::rename(copy, target, error);
    if (!file || error) {
        logLine("%s cannot be written", target.c_str());
        std::filesystem::remove(copy, error);
    }
}

void installDatabases() {
    installDatabase("demo.db");
    installDatabase("setup.db");
}
