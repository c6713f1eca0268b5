#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/stage/Layer.h"
#include "frame/session/FieldMap.h"

class ClipNode;
class ServiceBase;
class Sprite;
class StrokeLabel;

/// The base of every screen and pop-up: it waits for network services, covers the scene while they work, and shows the
/// news of other players on the screens that want them.
///
/// Such a layer is made with `new` and put on a parent, which then is the only one that holds it: on its first entry
/// the layer gives up its creator's reference.
///
///     if (RankService::getInstance()->getRankList())
///         startCheckState(&RankList::getpthreadinfoOK, nullptr, RankService::getInstance(), true);
class BaseLayer : public Layer {
public:
    /// `anounceEnabled` shows the news bar.
    explicit BaseLayer(bool anounceEnabled = false) : anounceEnabled(anounceEnabled) {}

    /// Who has asked. What the player has is missed when nobody hears the answer.
    enum class Asker { Player, Screen };

    /// Calls the method once the service has finished or was given up after 8 seconds; its error code tells which. One
    /// wait a layer: another one replaces it, and the first callback never comes. `showLoading` covers the scene.
    ///
    /// A request that the server has refused unheard, since the session had run out, is made again after the renewal.
    /// The method then hears how that one ends, or why the renewal has failed.
    bool startCheckState(Method<void*> callback, void* argument, ServiceBase* service, bool showLoading,
                         Asker asker = Asker::Player);
    bool isPolling() const { return isScheduled(&BaseLayer::checkState); }
    /// Has yet to read how its request of this service has ended.
    bool isPolling(const ServiceBase* service) const { return isPolling() && checkService == service && !repetition; }
    /// For a service that others use too, such as the screen before: tries the request until it starts, then waits for
    /// it under the cover. What the layer waits for already comes first. A later request takes the place of one that
    /// has not started yet.
    void askWhenFree(std::function<bool()> request, Method<void*> callback, ServiceBase* service,
                     Asker asker = Asker::Screen);
    /// The player would miss the answer that this layer waits for, or a request of his that has not started yet.
    bool isAwaited() const;
    /// Nobody will hear the answer that this layer waits for, and its service is free at once.
    void giveUp();
    /// Drops the request that has not started yet.
    void stopAsking() { unschedule(&BaseLayer::tryRequest); }

    /// Covers the running scene, for 12 seconds from the last call at most.
    static void showLoad();
    /// Not while the game renews what it knows, which needs the cover longer.
    static void hideLoad();
    static bool isLoading();

    /// Gives up the creator's reference, for who is held otherwise before the first entry; only the first call does.
    void handOver();

    void onEnter() override;
    void onExit() override;

    virtual void callMyParent() {}

    // The news bar: lines slide in one after the other, behind the pop-ups, and every 15 seconds it asks for more.
    void enableAnounce(bool on);
    void setReadAnounceTimer(bool on);
    void addAnounceBar();
    void removeAnounceBar();
    void addAnounceContent();
    void removeAnounceContent();
    void retrieveAnounce();
    bool parseAnounceContent(const FieldMapList& rows);
    void showAnounceList() { showAnounceItem(); }
    void showAnounceItem();
    void showAnounceContent(const std::string& line);

    /// A pop-up is opening; answers wait until it stands.
    bool entering = false;
    /// For layers that take one touch at a time.
    bool touching = false;

protected:
    Sprite* anounceBar = nullptr;
    StrokeLabel* anounceLabel = nullptr;
    ClipNode* anounceView = nullptr;
    std::deque<std::string> anounceQueue;
    bool anounceEnabled;

private:
    void checkState(float seconds);
    bool hasAsked() const;
    void renewSession();
    void repeatRequest();
    void finishCheck(bool removeOverlay);
    void tryRequest();
    void keepAnounceBehindPopups();

    struct {
        std::function<bool()> request;
        Method<void*> callback;
        ServiceBase* service = nullptr;
        Asker asker = Asker::Screen;
    } waiting;

    Method<void*> checkCallback;
    void* checkArgument = nullptr;
    ServiceBase* checkService = nullptr;
    /// What waits for a renewed session. Once made again, a request is not repeated any more.
    std::function<bool()> repetition;
    bool repeated = false;
    float secondsWaited = 0;
    bool showLoading = false;
    Asker checkAsker = Asker::Player;
    bool handedOver = false;
};
