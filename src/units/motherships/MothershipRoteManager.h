#pragma once

#include "core/Namespaces.h"
#include "engine/anim/SplinePath.h"

namespace Corvane::Falvora::Units {

/// Gives the path on its object to the mothership of one team.
class MothershipRoteManager : public Component {
public:
    int TeamIndex() const { return _teamIndex; }
    SplinePath* Spline() const { return Get<SplinePath>(); }

    static void Describe(Type<MothershipRoteManager>& type) { type.Fields<&MothershipRoteManager::_teamIndex>(); }

private:
    int _teamIndex = 0;
};

}  // namespace Corvane::Falvora::Units
