#pragma once

#include "frame/screens/BaseLayer.h"
#include "frame/session/BaseInfo.h"

/// Learns from the server what a lost answer may have changed, one belonging after the other. It covers the scene for
/// as long as the server goes on answering; once that has fallen silent the rest comes unseen. Then the screens that
/// show more than that ask anew.
class LearningLayer : public BaseLayer {
public:
    LearningLayer() { handOver(); }  // its scene may never come to be shown

    /// What it is asking for already it asks for anew only under a cover: something more was lost then.
    void begin(bool covers);

private:
    void askNext();
    void heard();
    void signedIn();
    void wait();
    void tellScreens();

    Asker asker = Asker::Watcher;
    Belonging asked{};
};
