// What the Android application calls: static native methods of com.velmora.GameRenderer, all on the thread that draws.
// README.md beside this file lists them as Java declares them.

#include <cstdio>
#include <utility>
#include <vector>

#include "android/JavaBridge.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/text/Keyboard.h"
#include "frame/app/GameApplication.h"
#include "platform/GameHost.h"

#define ENTRY(name) extern "C" JNIEXPORT void JNICALL Java_com_velmora_GameRenderer_##name

namespace {

enum class State { NotStarted, Running, Ended };
State state = State::NotStarted;
/// The keyboard's, as Java was last told.
int toldOpening = 0;

GameHost& getHost() {
    static auto& host = *new GameHost(*new GameApplication);  // workers may outlive the game's end
    return host;
}

void tellJava(const char* method) {
    if (!Java::get().call("com/velmora/GameRenderer", method, "()V", {})) logLine("GameRenderer has no %s", method);
}

/// Java may call at any time and with anything; what cannot be served is dropped.
bool accepts(const char* call, bool hasArguments = true) {
    const char* reason = state != State::Running ? "the game does not run"
                         : !hasArguments         ? "an argument is missing"
                                                 : nullptr;
    if (reason) logLine("%s ignored: %s", call, reason);
    return !reason;
}

void end() {
    state = State::Ended;
    getHost().close();
    tellJava("onGameEnded");
}

/// One event of the phone tells of several fingers: their ids, and where they are in pixels.
void forEachFinger(JNIEnv* java, const char* call, jintArray ids, jfloatArray xs, jfloatArray ys,
                   void (GameHost::*tell)(int, Point)) {
    const jsize count = ids ? java->GetArrayLength(ids) : 0;
    if (!accepts(call, ids && xs && ys && java->GetArrayLength(xs) >= count && java->GetArrayLength(ys) >= count))
        return;
    for (jsize i = 0; i < count; ++i) {
        jint id = 0;
        Point pixel;
        java->GetIntArrayRegion(ids, i, 1, &id);
        java->GetFloatArrayRegion(xs, i, 1, &pixel.x);
        java->GetFloatArrayRegion(ys, i, 1, &pixel.y);
        (getHost().*tell)(id, pixel);
    }
}

}  // namespace

/// Java has loaded the library.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    Java::install(new JavaBridge(machine));
    setLogOutput([](const std::string& line) {
        if (!Java::get().call("android/util/Log", "d", "(Ljava/lang/String;Ljava/lang/String;)I", {LogTag, line}))
            std::fprintf(stderr, "%s\n", line.c_str());
    });
    return JNI_VERSION_1_4;
}

/// The one call that comes before `nativeInit`. Without it the assets are looked for in the game's package, and the
/// device is asked where to write.
ENTRY(nativeSetFolders)(JNIEnv* java, jclass, jstring assets, jstring writable) {
    if (state != State::NotStarted) return logLine("nativeSetFolders ignored: the game has started");
    if (!assets || !writable) return logLine("nativeSetFolders ignored: an argument is missing");
    files::setAssetFolder(JavaBridge::toText(java, assets));
    files::setWritableFolder(JavaBridge::toText(java, writable));
}

/// There is a surface to draw on. The first one starts the game; a later one means that the old surface was lost with
/// all pictures on it, and the game goes on where it was.
ENTRY(nativeInit)(JNIEnv*, jclass, jint width, jint height) {
    if (state == State::NotStarted) {
        if (files::getWritablePath().empty()) files::setWritableFolder(files::findDeviceFolder("Velmora"));
        state = State::Running;
        if (!getHost().open(width, height)) end();
    } else if (accepts("nativeInit") && !getHost().openScreen(width, height)) {
        end();
    }
}

/// Plays and draws one frame, and waits until its time is over.
ENTRY(nativeFrame)(JNIEnv*, jclass) {
    if (!accepts("nativeFrame")) return;
    Director::get().runFrame();
    if (Director::get().isEnding()) return end();
    // A phone hides its keyboard by itself too, so Java hears of every opening.
    const int opening = keyboard::getOpening();
    if (opening == std::exchange(toldOpening, opening)) return;
    tellJava(opening ? "showKeyboard" : "hideKeyboard");
}

ENTRY(nativeTouchesBegan)(JNIEnv* java, jclass, jintArray ids, jfloatArray xs, jfloatArray ys) {
    forEachFinger(java, "nativeTouchesBegan", ids, xs, ys, &GameHost::fingerDown);
}

ENTRY(nativeTouchesMoved)(JNIEnv* java, jclass, jintArray ids, jfloatArray xs, jfloatArray ys) {
    forEachFinger(java, "nativeTouchesMoved", ids, xs, ys, &GameHost::fingerMoved);
}

ENTRY(nativeTouchesEnded)(JNIEnv* java, jclass, jintArray ids, jfloatArray xs, jfloatArray ys) {
    forEachFinger(java, "nativeTouchesEnded", ids, xs, ys, &GameHost::fingerUp);
}

ENTRY(nativeTouchesCancelled)(JNIEnv* java, jclass, jintArray ids) {
    if (!accepts("nativeTouchesCancelled", ids)) return;
    std::vector<jint> fingers(java->GetArrayLength(ids));
    java->GetIntArrayRegion(ids, 0, jsize(fingers.size()), fingers.data());
    for (const jint id : fingers) getHost().fingerCancelled(id);
}

ENTRY(nativeBackKey)(JNIEnv*, jclass) {
    if (accepts("nativeBackKey")) Director::get().pressBack();
}

ENTRY(nativeType)(JNIEnv* java, jclass, jstring text) {
    if (accepts("nativeType", text)) keyboard::type(JavaBridge::toText(java, text));
}

ENTRY(nativeBackspace)(JNIEnv*, jclass) {
    if (accepts("nativeBackspace")) keyboard::backspace();
}

ENTRY(nativeBackground)(JNIEnv*, jclass) {
    if (accepts("nativeBackground")) getHost().goToBackground();
}

ENTRY(nativeForeground)(JNIEnv*, jclass) {
    if (accepts("nativeForeground")) getHost().comeBack();
}
