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

/// The base of every screen and pop-up: it asks the server, and shows the news of other players on the screens that
/// want them.
///
/// Such a layer is made with `new` and put on a parent, which then is the only one that holds it: on its first entry
/// the layer gives up its creator's reference.
///
/// A screen says who wants to know, who hears the answer, and what to ask:
///
///     ask(Asker::Screen, &RankList::getpthreadinfoOK, &RankService::getRankList);
///     ask(Asker::Player, &Mail::delMsgCallback, &MailService::delMsg, mailId);
///
/// The request starts as soon as its service is free and whoever asked before has read his answer; the player's go
/// first. The method hears how it ended, after eight seconds with error 10000, and reads the service's error code and
/// results. What never left the phone is made again for five seconds, and what the server has refused only because the
/// session had run out is made again after the renewal, before the method hears of it. While the game does not know
/// what has become of a lost request, a purchase waits. The same one again ends with error 10001, until he has seen
/// what became of it. A layer can wait for several answers. Once it closes or leaves the stage it hears none.
class BaseLayer : public Layer {
public:
    /// `anounceEnabled` shows the news bar.
    explicit BaseLayer(bool anounceEnabled = false) : anounceEnabled(anounceEnabled) {}

    /// Who wants to know.
    enum class Asker {
        Player,   ///< has tapped for it: the scene is covered from then on until he hears how it ended
        Speaker,  ///< the same without a cover: he says something, and may go on talking meanwhile
        /// The screen, for what it shows: only what changes nothing. Covered once the request has started. Where no
        /// answer comes the method hears so once, and then the question is asked again every few seconds, unseen, until
        /// there is one or the screen asks the same service something else. So the method may run twice; but what the
        /// player has open on the screen stays as it is, and he hears the answer afterwards.
        Screen,
        Watcher,  ///< the same without a cover, for what the player does not wait for
    };

    /// The request says false only while its service is busy or holds it back. Else the question ends with error 2.
    template <class Service, class... Parameters, class... Arguments>
    void ask(Asker asker, Method<void*> callback, bool (Service::*request)(Parameters...), Arguments... arguments) {
        Service* service = Service::getInstance();
        ask(asker, callback, service, [=] { return (service->*request)(arguments...); });
    }
    void ask(Asker asker, Method<void*> callback, ServiceBase* service, std::function<bool()> request);
    /// Waits in the same way for a request that the title has started itself, in place of another such one.
    bool startCheckState(Method<void*> callback, void* argument, ServiceBase* service, bool showLoading);

    /// He waits now for what this layer has asked for in passing.
    void coverAnswers();
    /// Waits for an answer that has not failed to come before.
    bool isPolling() const;
    /// He would miss an answer that the running scene waits for.
    static bool isPlayerWaiting();
    /// Nobody has yet to read how a request of this service has ended.
    static bool isRead(const ServiceBase* service);

    /// Covers the running scene, for 12 seconds from the last call at most. By hand at the title only.
    static void showLoad();
    /// Not while an answer is waited for.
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

    /// Tells the screens of something that the player does not wait for.
    static void tellUnseen(const std::string& notice);
    /// Set while they hear of that. No error is told then, and what they ask has no cover either. It leaves alone what
    /// he has open on them: it waits until he has closed that.
    inline static bool isUnseen = false;
    /// Set while a screen hears that an answer is missing which the game will ask for again. That ends no lesson.
    inline static bool comesAgain = false;
    /// A pop-up is opening; answers wait until it stands.
    bool entering = false;
    /// A pop-up has begun to close, and asks nothing any more.
    bool closed = false;
    /// For layers that take one touch at a time.
    bool touching = false;

protected:
    /// Drops what this layer has asked for. A request that is on its way frees its service at once, and its answer is
    /// only booked.
    void stopAsking();

    Sprite* anounceBar = nullptr;
    StrokeLabel* anounceLabel = nullptr;
    ClipNode* anounceView = nullptr;
    std::deque<std::string> anounceQueue;
    bool anounceEnabled;

private:
    void keepAnounceBehindPopups();

    bool handedOver = false;
};
