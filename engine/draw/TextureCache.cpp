#include <SDL_surface.h>

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/stage/Director.h"

namespace textures {

namespace {

using Requests = std::vector<std::function<void(Texture*)>>;

std::map<std::string, Ref<Texture>>& cache() {
    static auto& cache = *new std::map<std::string, Ref<Texture>>;
    return cache;
}

/// Who waits for which picture; on the UI thread.
std::map<std::string, Requests>& waiting() {
    static auto& waiting = *new std::map<std::string, Requests>;
    return waiting;
}

void answer(const std::string& path, Texture* texture) {
    auto requests = waiting().extract(path);
    if (requests.empty()) return;
    for (auto& done : requests.mapped()) done(texture);
}

/// Takes in what was read in the background.
Texture* keep(const std::string& path, SDL_Surface* pixels) {
    if (!pixels) {
        logLine("missing or damaged picture %s", path.c_str());
        return nullptr;
    }
    if (Texture* texture = find(path)) {
        SDL_FreeSurface(pixels);
        return texture;
    }
    return cache()[path] = Texture::fromFile(path, pixels);
}

/// Reads pictures one after another on a thread that lives as long as the process.
class Reader {
public:
    void add(const std::string& path) {
        std::lock_guard lock(mutex);
        paths.push_back(path);
        if (!running) std::thread([this] { run(); }).detach();
        running = true;
        more.notify_one();
    }

private:
    void run() {
        std::unique_lock lock(mutex);
        while (true) {
            more.wait(lock, [this] { return !paths.empty(); });
            std::string path = std::move(paths.front());
            paths.pop_front();
            lock.unlock();
            SDL_Surface* pixels = pictureFile::readPixels(path);
            Director::get().postToUiThread([path, pixels] { answer(path, keep(path, pixels)); });
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable more;
    std::deque<std::string> paths;
    bool running = false;
};

}  // namespace

Texture* get(const std::string& path) {
    if (Texture* texture = find(path)) return texture;
    Texture* texture = Texture::fromFile(path);
    if (texture) cache()[path] = texture;
    return texture;
}

Texture* find(const std::string& path) {
    auto found = cache().find(path);
    return found == cache().end() ? nullptr : found->second.get();
}

void load(const std::string& path, std::function<void(Texture*)> done) {
    Requests& requests = waiting()[path];
    requests.push_back(std::move(done));
    if (requests.size() > 1) return;

    // Without a screen nobody needs the pixels, and a test gets its answer with the next frame.
    if (find(path) || !screen::isOpen()) {
        Director::get().postToUiThread([path] { answer(path, get(path)); });
        return;
    }
    static auto& reader = *new Reader;
    reader.add(path);
}

void remove(const std::string& path) {
    cache().erase(path);
}

void removeUnused() {
    std::erase_if(cache(), [](const auto& entry) { return entry.second->getReferenceCount() == 1; });
}

void removeAll() {
    cache().clear();
}

Size getSize(const std::string& path) {
    Texture* texture = find(path);
    return texture ? texture->getSize() : pictureFile::readSize(path);
}

}  // namespace textures
