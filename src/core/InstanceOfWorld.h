#pragma once

#include "core/Namespaces.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {

/// A class's `Instance`: reads like a `Ref<T>`, but each world has its own.
template <class T>
class InstanceOfWorld {
public:
    void operator=(T* instance) const { Own() = instance; }

    T* Get() const { return Own().Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &*Own(); }
    T& operator*() const { return *Own(); }

private:
    static Ref<T>& Own() { return World::Own<Ref<T>>(); }
};

}  // namespace Corvane::Falvora
