#pragma once

#include <type_traits>
#include <utility>

/// Whatever is shared by reference count: nodes, actions, textures, dictionaries.
///
/// `new` gives its caller one reference. `release` gives one up at once, `autorelease` at the end of the frame and
/// never earlier, so an object that removes itself from the stage inside its own callback stays valid until then.
/// Every `create` function returns an object whose reference goes with the frame: who wants to keep it holds a `Ref`,
/// or puts it on the stage. Objects belong to the UI thread.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() { ++references; }
    void release();
    void autorelease();
    int getReferenceCount() const { return references; }

    /// Gives up all that wait for the end of the frame; the director calls it.
    static void emptyPool();
    /// Objects alive, for tests that look for leaks.
    static int getLiveCount();

protected:
    Object();
    virtual ~Object();

private:
    template <class T>
    friend class Weak;

    struct Watch {
        Object* object;
        int watchers;
    };
    Watch* watch();
    static void unwatch(Watch* watched);

    int references = 1;
    Watch* watched = nullptr;
};

/// Makes an object that goes with the frame unless somebody holds it.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T(std::forward<Args>(args)...);
    object->autorelease();
    return object;
}

/// Holds one reference for as long as it lives.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* object) : object(object) {
        if (object) object->retain();
    }
    Ref(const Ref& other) : Ref(other.object) {}
    Ref(Ref&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    ~Ref() {
        if (object) object->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object, other.object);
        return *this;
    }

    T* get() const { return object; }
    operator T*() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }

private:
    T* object = nullptr;
};

/// Knows an object without holding it, and reads as null once it is gone. `T` may be an interface that objects
/// implement.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : target(object), watched(watch(object)) {}
    Weak(const Weak& other) : target(other.target), watched(other.watched) {
        if (watched) ++watched->watchers;
    }
    Weak(Weak&& other) noexcept
        : target(std::exchange(other.target, nullptr)), watched(std::exchange(other.watched, nullptr)) {}
    ~Weak() {
        if (watched) Object::unwatch(watched);
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(target, other.target);
        std::swap(watched, other.watched);
        return *this;
    }

    T* get() const { return watched && watched->object ? target : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    static Object::Watch* watch(T* object) {
        Object* whole;
        if constexpr (std::is_base_of_v<Object, T>)
            whole = object;
        else
            whole = dynamic_cast<Object*>(object);
        return whole ? whole->watch() : nullptr;
    }

    T* target = nullptr;
    Object::Watch* watched = nullptr;
};
