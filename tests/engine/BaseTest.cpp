/*
 * Checks the small foundations of the engine: property lists, notices, clock and chance. The tests
 * write real files or register real listeners and look at the results, with the log caught in a
 * local variable where messages matter. Log output, clock, cached files and the object pool are
 * shared by the whole process, so tests put them back at the end; a log function left in place
 * would refer to a local that is gone.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/base/PropertyList.h"

namespace {

TEST(PropertyListTest, AnyValueReadsAsText) {
    std::string folder = testing::TempDir() + "propertylist";
    std::filesystem::create_directories(folder);
    files::setAssetFolder(folder);
    std::ofstream(folder + "/all.plist") << R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
    <key>text</key><string>a &lt; b &amp; c</string>
    <key>blank</key><string> </string>
    <key></key><string>no name</string>
    <key>number</key><integer>-12</integer>
    <key>share</key><real>0.25</real>
    <key>yes</key><true/>
</dict></plist>)";
    // Cut off in the middle of a closing tag, so parsing must fail and not return half a
    // dictionary.
    std::ofstream(folder + "/broken.plist") << "<plist><dict><key>text</key";
    std::vector<std::string> log;
    setLogOutput([&](const std::string& line) { log.push_back(line); });

    Dictionary* all = Dictionary::fromFile("all.plist");
    EXPECT_EQ(all->getText("text"), "a < b & c");
    // A value made of a single space is content and must not be dropped as layout between tags.
    EXPECT_EQ(all->getText("blank"), " ");
    EXPECT_EQ(all->getText(""), "no name");
    EXPECT_EQ(all->getText("number"), "-12");
    EXPECT_EQ(all->getInt("number"), -12);
    EXPECT_EQ(all->getFloat("share"), 0.25f);
    // A true element has no text of its own and reads as 1.
    EXPECT_EQ(all->getInt("yes"), 1);
    EXPECT_EQ(all->getText("missing"), "");
    // Keys keep the order of the file, and an empty one counts like the others.
    EXPECT_EQ(all->getKeys(), (std::vector<std::string>{"text", "blank", "", "number", "share", "yes"}));
    // A second request gives the very same object, so the file is not read into a new one.
    EXPECT_EQ(Dictionary::fromFile("all.plist"), all);
    EXPECT_TRUE(log.empty());

    // A missing or broken file still gives a dictionary that can be asked, with empty answers.
    // Each of the two adds one line to the log.
    EXPECT_EQ(Dictionary::fromFile("absent.plist")->getText("text"), "");
    EXPECT_EQ(Dictionary::fromFile("broken.plist")->getText("text"), "");
    EXPECT_EQ(log.size(), 2u);
    EXPECT_FALSE(files::exists("")) << "a folder is no file";
    setLogOutput(nullptr);
    // Drops the remembered dictionaries, so that later tests do not get them by the same name.
    Dictionary::forgetFiles();
    Object::emptyPool();
}

TEST(PropertyListTest, SaysWhatIsDamagedAndWhere) {
    const std::string path = testing::TempDir() + "damaged.plist";
    const struct {
        const char* content;
        const char* fault;
    } cases[] = {
        {"<plist><dict>\n<key>x</key>\n<integer>1<integer>\n<key>y</key>\n<integer>2</integer>\n</dict></plist>",
         "3: Start-end tags mismatch"},
        {"<plist><dict>\n<key>x\n<string>a</string>\n</dict></plist>", "2: Start-end tags mismatch"},
        {"<plist><dict>\n<key>x</key>\n<string>a</sting>\n</dict></plist>", "3: Start-end tags mismatch"},
        {"<plist><dict>\n<key>x</key>\n</plist>", "3: Start-end tags mismatch"},
        {"{\"x\": 1}", "1: No document element found"},
        {"<html><body/></html>", "1: no <plist> with a value"},
    };
    std::string log;
    setLogOutput([&](const std::string& line) { log = line; });
    for (const auto& [content, fault] : cases) {
        // The stream closes at the end of this statement, so the content is on disk before it is
        // read. All cases share one path, so a damaged file must be read anew and not remembered.
        std::ofstream(path) << content;
        Dictionary::fromFile(path);
        EXPECT_EQ(log, "damaged property list " + path + ":" + fault) << content;
    }
    setLogOutput(nullptr);
    Object::emptyPool();
}

TEST(NoticesTest, ReachWhoStillListens) {
    struct Listener : Object {
        void hear(Object*) {
            ++heard;
            if (inHear) inHear();
        }
        int heard = 0;
        std::function<void()> inHear;
    };
    Ref<Listener> first = make<Listener>();
    Ref<Listener> second = make<Listener>();
    // Held by this plain pointer alone, so the release below ends it in the middle of a post.
    auto* mortal = new Listener;
    for (Listener* each : {first.get(), second.get(), mortal}) notices::observe(each, &Listener::hear, "won");
    // First registered first, so it is called while the other two still wait for the same notice.
    // Neither may be reached after this: one has stopped listening and the other no longer exists.
    // The exchange sets the pointer to null, so a further call would not release it again.
    first->inHear = [&] {
        notices::stopObserving(second, "won");
        if (mortal) std::exchange(mortal, nullptr)->release();
    };
    notices::post("won");
    notices::post("lost");
    // One call, from "won"; the notice "lost" has no listener here.
    EXPECT_EQ(first->heard, 1);
    EXPECT_EQ(second->heard, 0);
    first->inHear = nullptr;
    // Whoever stopped listening can register again and hears the next notice once.
    notices::observe(second, &Listener::hear, "won");
    notices::post("won");
    EXPECT_EQ(second->heard, 1);
    Object::emptyPool();
}

TEST(ClockTest, TestsMaySetTimeAndChance) {
    // Whole seconds are cut, not rounded: 86400.75 gives 86400. Setting nullptr brings back the
    // real time.
    setClock([] { return 86400.75; });
    EXPECT_EQ(clockSeconds(), 86400);
    setClock(nullptr);
    EXPECT_GT(clockSeconds(), 1600000000);

    seedRandom(7);
    float first = randomFloat();
    int second = randomInt();
    // The same seed repeats the same values as long as they are drawn in the same order, here a
    // float and then an int.
    seedRandom(7);
    EXPECT_EQ(randomFloat(), first);
    EXPECT_EQ(randomInt(), second);
    for (int i = 0; i < 10000; ++i) {
        float value = randomFloat();
        // The float may be 0 but must stay below 1, and the int must not be negative.
        ASSERT_TRUE(value >= 0 && value < 1 && randomInt() >= 0);
    }
}

}  // namespace
