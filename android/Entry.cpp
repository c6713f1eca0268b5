#include "android/JavaBridge.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Sound.h"
#include "engine/draw/Screen.h"
#include "frame/app/GameApplication.h"

/// Java has loaded the library.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    Java::install(new JavaBridge(machine));
    setLogOutput([](const std::string& line) {
        Java::get().call("android/util/Log", "d", "(Ljava/lang/String;Ljava/lang/String;)I", {LogTag, line});
    });
    return JNI_VERSION_1_4;
}

/// There is a surface to draw on. The first one starts the game; a later one means that the old surface was lost with
/// all pictures on it, and the game goes on where it was.
extern "C" JNIEXPORT void JNICALL Java_com_velmora_GameRenderer_nativeInit(JNIEnv*, jclass, jint width, jint height) {
    static Application* game = nullptr;
    if (game) {
        screen::resize(width, height);
        screen::restore();
        return;
    }
    files::setWritableFolder(files::findDeviceFolder("Velmora"));
    screen::open("Velmora", width, height);
    sound::open();
    game = new GameApplication;
    game->onLaunch();
}
