#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Units {
class Target;
}

inline namespace Battle {

enum class PathPointState { None = 0, Passed = 1, Current = 2, Future = 3 };

/// A checkpoint. How it looks tells the player whether it lies behind him, is the next, or comes later.
class PathFlightPoint : public Component {
public:
    SceneObject& Transform() const { return Object(); }
    /// Throws ArgumentOutOfRangeError for what is no state.
    void SetState(PathPointState state);

    void OnCreate() override;
    static void Describe(Type<PathFlightPoint>& type);

private:
    Ref<SceneObject> _stateCurrent, _statePast, _stateFuture;
    Ref<Target> _target;  // marks it on the display until it is passed; may be none
    bool _hasState = false;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
