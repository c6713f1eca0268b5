#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Method.h"

/// What the player could do next; each has a badge in the town.
enum class ObserverType {
    DrawCard = 1,
    CardGroup = 2,
    Train = 4,
    Task = 32,
    Demontower = 128,
    ElvesFeed = 256,
};

// What is due within one of them; 0 says that anything is.

/// 1 to 128 one recruit with the normal, knight, king, queen, power and special vouchers, gold and money; the higher
/// ones stand for the buttons of the recruit screen that draw more at once.
enum ObserverSubType_DrawCard : int {};
/// Empty places of the card group: 64 the leader's, 1 << (i - 1) place i.
enum ObserverSubType_CardGroup : int {};
/// 1, 2 and 4, one for each kind of fruit.
enum ObserverSubType_ElvesFeed : int {};

/// Looks every 15 seconds, from the login on, for what the player could do, and tells the one observer: the town. It
/// asks the session record and a few services, never the server.
class TaskDirector : public Object {
public:
    using Due = std::deque<ObserverType>;

    static TaskDirector* getInstance();

    /// The first login begins the looks.
    void start();
    void clear() { states.clear(); }
    void clearState();

    /// The observer hears of every look, also when nothing is due. A newer one takes the older one's place.
    template <class T>
    bool registerObserver(T* node, void (T::*callback)(const Due&)) {
        return observe(callback ? node : nullptr, callback);
    }
    /// Does nothing if another one has taken the place: a new town enters before the old one leaves.
    void removeObserver(const Object* node);
    /// Looks at once, and tells the observer.
    void monitorTaskState();

    /// Looks at once and adds what is due.
    void getTaskState(Due& out);
    /// What is due within one kind; true when there is anything.
    template <class SubType>
    bool getTaskState(ObserverType kind, std::deque<SubType>& out) {
        out.clear();
        monitor(kind);
        for (const auto& [flag, due] : states[kind])
            if (due) out.push_back(static_cast<SubType>(flag));
        return !out.empty();
    }

    /// Every card that stands in any card group, sorted.
    bool getCardsOfGroup(std::vector<std::string>& out);
    /// The seven places of a card group by its number, -1 being the one that the player fights with.
    std::vector<std::string> getCardGroup(int index);

private:
    TaskDirector() = default;
    bool observe(Object* node, Method<const Due&> callback);
    void monitor(ObserverType kind);
    void monitorDrawCard();
    void monitorCardGroup();
    void monitorTrain();
    void monitorElvesFeed();
    void monitorDemontower();
    void monitorTask();
    void getCardsOfGroup();

    std::map<ObserverType, std::map<int, bool>> states;
    Weak<Object> observer;
    Method<const Due&> observerCallback;
    std::vector<std::string> groupCardIds;
};
