#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Errors.h"

namespace Kite {

/// Names one tracked object for ever: a new object at the same place has another handle.
struct Handle {
    std::uint32_t slot = 0;  // 0: nothing
    std::uint32_t generation = 0;

    auto operator<=>(const Handle&) const = default;
};

/// Base of everything that others refer to, or that receives callbacks: scene
/// objects, components, and services that subscribe to events. Main thread only.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked();

    Handle GetHandle() const;

    /// True from the moment of `Destroy` on. The object itself can still be read until the frame's end.
    bool IsDestroyed() const { return _isEnded; }

protected:
    /// From now on no stored callback or routine reaches this object.
    void EndCallbacks();

private:
    mutable Handle _handle;
    bool _isEnded = false;

    friend class Context;
};

namespace Handles {
/// The object is in memory.
bool Exists(Handle handle);
/// The object is in memory and still wants to be called.
bool Listens(Handle handle);
}  // namespace Handles

/// The plain name of a class, for messages.
std::string TypeName(const std::type_info& type);

/// A checked reference: reads as none once its object is gone, never dangles,
/// never mistakes a new object for an old one. Copies freely; works as a map's key.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* object) : _object(object) {
        if (!object) return;
        if constexpr (std::is_base_of_v<Tracked, U>) {
            _handle = object->GetHandle();
        } else {
            auto* tracked = dynamic_cast<const Tracked*>(object);
            if (!tracked) throw ArgumentError("A Ref needs a tracked object, not a " + TypeName(typeid(*object)));
            _handle = tracked->GetHandle();
        }
    }

    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : _object(other.Get()), _handle(other.GetHandle()) {}

    T* Get() const { return Handles::Exists(_handle) ? _object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }

    /// True if there was an object once and it has been destroyed since.
    bool IsDestroyed() const { return _handle.slot != 0 && !Handles::Listens(_handle); }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw InvalidOperationError("There is no " + TypeName(typeid(T)) + (_handle.slot ? " any more" : " set"));
    }

    Handle GetHandle() const { return _handle; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Get() ? _handle == other.GetHandle() : !other.Get();
    }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    T* _object = nullptr;
    Handle _handle;
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace Kite

template <>
struct std::hash<Kite::Handle> {
    std::size_t operator()(Kite::Handle handle) const noexcept {
        return (std::size_t(handle.generation) << 32 | handle.slot) * 0x9E3779B97F4A7C15ull;
    }
};
template <class T>
struct std::hash<Kite::Ref<T>> {
    std::size_t operator()(const Kite::Ref<T>& ref) const noexcept {
        return std::hash<Kite::Handle>()(ref.GetHandle());
    }
};
