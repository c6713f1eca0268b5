#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <type_traits>

#include "engine/base/Object.h"

/// A member function of some object's class, kept without the object: `&MainLayer::openMail`.
///
/// The function may leave the argument out, or ask for a class derived from it: a menu hands over a `Node*`, and a
/// screen may take a `CustomMenuItem*`. Two methods are equal when they name the same function.
template <class Arg>
class Method {
public:
    Method() = default;
    Method(std::nullptr_t) {}

    template <class T>
    Method(void (T::*function)())
        : function(pack(function)), invoke([](Object* target, Function function, Arg) {
              if (T* self = as<T>(target)) (self->*std::bit_cast<void (T::*)()>(function))();
          }) {}

    template <class T, class A>
    Method(void (T::*function)(A))
        : function(pack(function)), invoke([](Object* target, Function function, Arg arg) {
              if (T* self = as<T>(target)) (self->*std::bit_cast<void (T::*)(A)>(function))(static_cast<A>(arg));
          }) {}

    void operator()(Object* target, Arg arg) const {
        if (invoke && target) invoke(target, function, arg);
    }
    explicit operator bool() const { return invoke != nullptr; }
    bool operator==(const Method&) const = default;

private:
    /// Any member function, as the compiler stores it.
    using Function = std::array<std::intptr_t, 2>;

    template <class F>
    static Function pack(F function) {
        return std::bit_cast<Function>(function);
    }

    template <class T>
    static T* as(Object* target) {
        if constexpr (std::is_base_of_v<Object, T>)
            return static_cast<T*>(target);
        else
            return dynamic_cast<T*>(target);
    }

    Function function{};
    void (*invoke)(Object*, Function, Arg) = nullptr;
};

/// A method with the object it belongs to. Does nothing once that object is gone.
template <class Arg>
class Callback {
public:
    Callback() = default;
    Callback(Object* target, Method<Arg> method) : target(target), method(method) {}

    void operator()(Arg arg) const {
        Ref<Object> alive = target.get();
        if (alive) method(alive, arg);
    }
    explicit operator bool() const { return target && method; }

private:
    Weak<Object> target;
    Method<Arg> method;
};
