#pragma once

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora::Units {

/// The routes of a map's motherships: a `MothershipRoteManager` below it for each team.
class MothershipManager : public Component {
public:
    /// None if the team has no route.
    SplinePath* GetRoute(int teamIndex) const;

    void OnCreate() override;

private:
    Dictionary<int, Ref<SplinePath>> _rotes;
};

}  // namespace Corvane::Falvora::Units
