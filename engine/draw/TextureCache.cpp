#include <SDL_surface.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/draw/TextureReading.h"
#include "engine/stage/Director.h"

namespace textures {

namespace {

std::map<std::string, Ref<Texture>>& cache() {
    static auto& cache = *new std::map<std::string, Ref<Texture>>;
    return cache;
}

/// A picture on its way, and who waits for it.
struct Request {
    explicit Request(const std::string& path) : path(path) {}
    ~Request() { SDL_FreeSurface(pixels); }

    const std::string path;
    SDL_Surface* pixels = nullptr;
    std::vector<std::function<void(Texture*)>> waiting;
};

/// For a second one who asks for the same picture; on the UI thread.
std::map<std::string, std::weak_ptr<Request>>& openRequests() {
    static auto& requests = *new std::map<std::string, std::weak_ptr<Request>>;
    return requests;
}

void answer(Request& request, Texture* texture) {
    openRequests().erase(request.path);
    for (auto& done : request.waiting) done(texture);
}

/// Takes in what was read in the background.
Texture* keep(Request& request) {
    if (!request.pixels) {
        logLine("missing or damaged picture %s", request.path.c_str());
        return nullptr;
    }
    if (Texture* texture = find(request.path)) return texture;
    return cache()[request.path] = Texture::fromFile(request.path, std::exchange(request.pixels, nullptr));
}

std::atomic<int> readingCount = 0;

/// Reads pictures one after another on a thread that lives as long as the process.
class Reader {
public:
    void add(std::shared_ptr<Request> request) {
        std::lock_guard lock(mutex);
        ++readingCount;
        requests.push_back(std::move(request));
        if (!running) std::thread([this] { run(); }).detach();
        running = true;
        more.notify_one();
    }

private:
    void run() {
        std::unique_lock lock(mutex);
        while (true) {
            more.wait(lock, [this] { return !requests.empty(); });
            std::shared_ptr<Request> request = std::move(requests.front());
            requests.pop_front();
            lock.unlock();
            request->pixels = pictureFile::readPixels(request->path);
            // Whoever waits must hear of it, and be let go, on the UI thread alone.
            Director::get().postToUiThread([request = std::move(request)] { answer(*request, keep(*request)); });
            --readingCount;
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable more;
    std::deque<std::shared_ptr<Request>> requests;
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
    std::weak_ptr<Request>& open = openRequests()[path];
    std::shared_ptr<Request> request = open.lock();
    bool underway = request != nullptr;
    if (!underway) open = request = std::make_shared<Request>(path);
    request->waiting.push_back(std::move(done));
    if (underway) return;

    // Without a screen nobody needs the pixels, and a test gets its answer with the next frame.
    if (find(path) || !screen::isOpen()) {
        Director::get().postToUiThread([request] { answer(*request, get(request->path)); });
        return;
    }
    static auto& reader = *new Reader;
    reader.add(std::move(request));
}

int getReadingCount() {
    return readingCount;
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
