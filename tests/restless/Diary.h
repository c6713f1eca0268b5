#pragma once

#include <atomic>
#include <deque>
#include <mutex>
#include <set>
#include <string>

/// Keeps the latest events, to be told when the run ends, however it ends. Any thread may write.
class Diary {
public:
    bool tellsAll = false;
    std::atomic<int> step = 0;
    std::set<std::string> scenes;
    std::set<std::string> layers;
    /// The scenes in which one was played to its result.
    std::set<std::string> battles;

    void note(const std::string& event) { keep(events, event); }
    /// Kept apart, since a bad reply may do its harm much later.
    void noteMischief(const std::string& event) { keep(mischief, event); }

    /// Takes no lock: the run may be dying with one held.
    void tell(const std::string& failure) const;

private:
    static constexpr size_t Kept = 30;

    void keep(std::deque<std::string>& lines, const std::string& event);

    std::mutex mutex;
    std::deque<std::string> events;
    std::deque<std::string> mischief;
};

/// Never destroyed: workers may log until the process is gone.
extern Diary& diary;
