#pragma once

#include <functional>
#include <string>

#include "engine/stage/Layer.h"

/// What the channel asks the player on a desktop, on top of the game: to sign in, to pay, to leave.
///
/// It takes every touch, also while the director is paused. Each question gets exactly one answer, on a thread of its
/// own as on a phone; it is "no" when the scene goes away first.
class ChannelDialog : public Layer {
public:
    using Answered = std::function<void(bool yes)>;

    static void ask(const std::string& question, const std::string& yes, const std::string& no, Answered answered);
    /// The question that waits, or null.
    static ChannelDialog* getOpen();
    /// Answers on their way. A game that is stepped by hand waits for them.
    static int getAnswerCount();

    const std::string& getQuestion() const { return question; }
    /// What the two buttons do.
    void answer(bool yes);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

private:
    ChannelDialog(const std::string& question, const std::string& yes, const std::string& no, Answered answered);
    void pressYes() { answer(true); }
    void pressNo() { answer(false); }
    void send(bool yes);

    std::string question;
    Answered answered;
};
