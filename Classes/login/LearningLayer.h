#pragma once

#include "frame/screens/BaseLayer.h"
#include "frame/session/BaseInfo.h"

/// Learns from the server what a lost answer or a night may have changed, one belonging after the other: his values
/// first, which all purchases wait for. For a new day they wait only while a login is on its way. What the server
/// refuses stays as it is known, and is asked for again later. The screens that show more than that ask anew in
/// between.
class LearningLayer : public BaseLayer {
public:
    LearningLayer() { handOver(); }  // its scene may never come to be shown

    void onEnter() override;
    /// At once, if it rests.
    void goOn();

    /// The last pop-up that has opened before all was known. As long as it stands, it may offer what it did then.
    inline static Weak<BaseLayer> oldOffer;

private:
    void askNext();
    void heard();
    void rest();
    static void tellScreens();

    Belonging asked = Belonging::Values;
    /// At his values, though the lost request was still under way.
    bool hasLooked = false;
    /// He has seen by now what the last round has told of a lost purchase.
    bool hasRested = false;
};
