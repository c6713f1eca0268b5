#pragma once

/// Work that comes round again and again.
class BaseService {
public:
    virtual ~BaseService() = default;
    virtual void run() = 0;

    int interval = 0;  ///< milliseconds between two rounds, of which only whole seconds count
};

/// Gives such work a thread of its own, for as long as the game runs. Every round comes after a pause, the first too.
class UtilThread {
public:
    explicit UtilThread(BaseService* service) : service(service) {}

    /// 0, or the system's reason why there is no thread.
    int threadStart();

    /// Threads whose round is due or under way. A game that is stepped by hand waits for them.
    static int getBusyCount();

private:
    BaseService* service;
};
