#pragma once

#include <string>

/// Who opened a dialog, and hears its answer.
class MsgBaseScene {
public:
    /// The message was read, or the question answered with OK.
    virtual void callMeBack() {}
    /// The text that was entered.
    virtual void callMeBack(std::string) {}
    /// A choice by number.
    virtual void callMeBack(int) {}
    virtual void callMeBack(std::string, const char*) {}
    /// The question was closed without an OK.
    virtual void callMeBack2() {}
    virtual void consumeCallMeBack(int) {}

protected:
    ~MsgBaseScene() = default;
};

/// Whoever sent the player into a battle, and hears how it ended.
class CallBack {
public:
    virtual void callBack(bool won) = 0;
    virtual void callBack2(bool) {}

protected:
    ~CallBack() = default;
};
