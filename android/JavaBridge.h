#pragma once

#include <jni.h>

#include "engine/base/Java.h"

/// Reaches the phone's Java side through its virtual machine. A thread that Java does not know yet is made known to it
/// until that thread ends. What goes wrong over there reads as "not found" here.
class JavaBridge : public Java {
public:
    explicit JavaBridge(JavaVM* machine) : machine(machine) {}

    bool call(const std::string& className, const std::string& method, const std::string& signature,
              const std::vector<std::string>& texts) override;
    std::string readText(const std::string& className, const std::string& field) override;

    /// As UTF-8.
    static std::string toText(JNIEnv* environment, jstring text);

private:
    /// Null, and what went wrong, when there is none. Says nothing itself: the log asks for it too.
    JNIEnv* getEnvironment(const char*& problem);

    JavaVM* machine;
};
