/*
 * Calls static Java methods and reads static text fields over JNI, from whichever thread asks.
 * Both ways in begin alike: getEnvironment finds the thread's environment, attaching the thread if
 * Java does not know it, and a LocalFrame then covers every reference made until the return. Names
 * are looked up afresh on each call, and texts change between UTF-8 and UTF-16 on the way. A
 * failed lookup comes back as false or as an empty text, with Java's exception cleared.
 */
#include "android/JavaBridge.h"

#include "engine/base/Log.h"
#include "engine/text/Utf8.h"

namespace {

/// Gives back everything that Java handed out meanwhile, and forgets an exception that nobody here can handle.
class LocalFrame {
public:
    LocalFrame(JNIEnv* environment, size_t references) : environment(environment) {
        environment->PushLocalFrame(static_cast<jint>(references));
    }
    ~LocalFrame() {
        // An exception left pending would break the next JNI call of this thread, or be thrown in
        // Java once the native method returns.
        environment->ExceptionClear();
        environment->PopLocalFrame(nullptr);
    }

private:
    JNIEnv* environment;
};

/// Java's own order of bytes in a text is not UTF-8, so texts cross over as UTF-16.
jstring toJava(JNIEnv* environment, const std::string& text) {
    const std::u16string characters = utf8::toUtf16(text);
    return environment->NewString(reinterpret_cast<const jchar*>(characters.data()),
                                  static_cast<jsize>(characters.size()));
}

}  // namespace

bool JavaBridge::call(const std::string& className, const std::string& method, const std::string& signature,
                      const std::vector<std::string>& texts) {
    const char* ignored = nullptr;
    JNIEnv* environment = getEnvironment(ignored);
    if (!environment) return false;
    // One reference for the class and one for each text: a log line with its tag asks for three.
    // The frame has to be open before FindClass makes the first.
    const LocalFrame frame(environment, texts.size() + 1);
    const jclass type = environment->FindClass(className.c_str());
    if (!type) return false;
    const jmethodID id = environment->GetStaticMethodID(type, method.c_str(), signature.c_str());
    if (!id) return false;

    std::vector<jvalue> arguments;
    for (const std::string& text : texts) {
        jvalue argument;
        argument.l = toJava(environment, text);
        // NewString has run out of memory; the frame clears the exception that this leaves.
        if (!argument.l) return false;
        arguments.push_back(argument);
    }
    // The return type is the last character of a signature, so "()V" takes the void call. Only
    // void and int are told apart here, and the int is dropped.
    if (signature.ends_with('I'))
        environment->CallStaticIntMethodA(type, id, arguments.data());
    else
        environment->CallStaticVoidMethodA(type, id, arguments.data());
    return true;
}

std::string JavaBridge::readText(const std::string& className, const std::string& field) {
    const char* problem = nullptr;
    JNIEnv* environment = getEnvironment(problem);
    if (!environment) {
        logLine("%s", problem);
        return "";
    }
    // Room for the class and the field's value.
    const LocalFrame frame(environment, 2);
    const auto tellMissing = [&](const char* what, const std::string& name) {
        environment->ExceptionClear();  // the log goes through Java too
        logLine("Failed to find %s of %s", what, name.c_str());
        return "";
    };
    const jclass type = environment->FindClass(className.c_str());
    if (!type) return tellMissing("class", className);
    const jfieldID id = environment->GetStaticFieldID(type, field.c_str(), "Ljava/lang/String;");
    if (!id) return tellMissing("field", field);
    const auto text = static_cast<jstring>(environment->GetStaticObjectField(type, id));
    return text ? toText(environment, text) : "";
}

std::string JavaBridge::toText(JNIEnv* environment, jstring text) {
    // The length counts UTF-16 units, so a character outside the basic plane takes two. `text`
    // must not be null.
    std::u16string characters(environment->GetStringLength(text), u'\0');
    environment->GetStringRegion(text, 0, static_cast<jsize>(characters.size()),
                                 reinterpret_cast<jchar*>(characters.data()));
    return utf8::fromUtf16(characters);
}

// `problem` means something only when the result is null: it is also set on the way to a
// successful attachment.
JNIEnv* JavaBridge::getEnvironment(const char*& problem) {
    void* known = nullptr;
    const jint state = machine->GetEnv(&known, JNI_VERSION_1_4);
    if (state == JNI_OK) return static_cast<JNIEnv*>(known);
    problem = "Failed to get the environment using GetEnv()";
    if (state != JNI_EDETACHED) return nullptr;

    // Detaches the thread as its thread-local objects are destroyed; Android does not let an
    // attached native thread end otherwise. Threads that Java made return above and never get one.
    struct Guest {
        JavaVM* machine = nullptr;
        ~Guest() {
            if (machine) machine->DetachCurrentThread();
        }
    };
    static thread_local Guest guest;
#ifdef __ANDROID__
    // Android's jni.h declares the parameter of AttachCurrentThread as JNIEnv**, the desktop's as
    // void**.
    JNIEnv* environment = nullptr;
#else
    void* environment = nullptr;
#endif
    problem = "Failed to get the environment using AttachCurrentThread()";
    if (machine->AttachCurrentThread(&environment, nullptr) != JNI_OK) return nullptr;
    guest.machine = machine;
    return static_cast<JNIEnv*>(environment);
}
