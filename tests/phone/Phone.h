#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <Poco/Process.h>

#include "engine/base/Geometry.h"
#include "support/Folders.h"

/// A Java machine with the built library in it, held like a phone. Frames run by the real clock, and nothing is known
/// of the game but what it draws, and what it says to Java and to its server. See java/com/velmora/Phone.java.
class Phone {
public:
    Phone();
    ~Phone();

    /// Makes a writable folder, and assets whose settings name this login server.
    void install(const std::string& server);
    /// As wide as the game or wider.
    void giveSurface(int width, int height);
    /// One of the Java side's commands, with its arguments.
    void tell(std::initializer_list<std::string> words);
    /// "down", "move" or "up", at a design point.
    void touch(const std::string& how, int finger, Point point);
    void tap(Point point);
    /// A small picture of the surface, equally small whatever its size: red, green and blue of each point.
    std::string look();

    void runFrames(int count);
    /// Between the frames it does `meanwhile`, once a second. Throws when it has waited in vain.
    void runUntil(const std::string& what, const std::function<bool()>& holds,
                  const std::function<void()>& meanwhile = {});
    /// Ends the process; gives its exit code.
    int switchOff();

    /// All that the Java side has printed, its machine's warnings too.
    const std::string& getLog() const { return log; }
    int countInLog(const std::string& text) const;

private:
    Poco::Pipe commandPipe;
    Poco::Pipe answerPipe;
    Poco::ProcessHandle process;
    Poco::PipeOutputStream commands{commandPipe};
    Poco::PipeInputStream answers{answerPipe};
    WritableFolder storage;
    std::string log;
    float scale = 1;
    /// The pixels on each side of the game.
    float bar = 0;
    bool off = false;
};
