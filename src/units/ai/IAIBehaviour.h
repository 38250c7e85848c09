#pragma once

#include <limits>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// One of the things that a computer pilot may do. He does the one that promises most.
class IAIBehaviour {
public:
    static constexpr float Never = std::numeric_limits<float>::lowest();  // a profit that is never chosen
    static constexpr float Always = std::numeric_limits<float>::max();

    virtual ~IAIBehaviour() = default;

    virtual float GetProfit() = 0;
    /// Once in each physics step while it is the chosen one.
    virtual void Update(float dt) = 0;
    virtual void OnActivate() = 0;
    virtual void OnDeactivate() = 0;
    /// It will never be asked again.
    virtual void Dispose() = 0;
};

}  // namespace Corvane::Falvora::Units
