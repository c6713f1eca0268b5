#pragma once

/// Who opened a message or a question, and hears its answer.
class MsgBaseScene {
public:
    /// The message was read, or the question answered with OK.
    virtual void callMeBack() {}
    /// The question was closed without an OK.
    virtual void callMeBack2() {}

protected:
    ~MsgBaseScene() = default;
};

/// Who opened something that answers with more than an OK: a text, a choice by number.
template <class... Answer>
class Listener {
public:
    virtual void callMeBack(Answer...) = 0;

protected:
    ~Listener() = default;
};

/// Whoever sent the player into a battle, and hears how it ended.
class CallBack {
public:
    virtual void callBack(bool won) = 0;
    virtual void callBack2(bool) {}

protected:
    ~CallBack() = default;
};
