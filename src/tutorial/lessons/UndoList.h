#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// How to take back changes, noted where they are made.
class UndoList {
public:
    void Add(std::function<void()> undo) { _undos.push_back(std::move(undo)); }
    /// Left out if the object is gone by then.
    template <class T, class Undo>
    void Add(T* object, Undo undo) {
        Add([object = Ref<T>(object), undo] {
            if (object && !object.IsDestroyed()) undo(*object);
        });
    }

    /// The last first, and each only once.
    void Run() {
        for (auto undos = std::exchange(_undos, {}); !undos.empty(); undos.pop_back()) undos.back()();
    }

private:
    std::vector<std::function<void()>> _undos;
};

}  // namespace Corvane::Falvora::Tutorial
