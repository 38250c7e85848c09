#pragma once

#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Utilities {

struct OptimizerQuality {
    int Level = 0;
    bool Value = true;
    static void Describe(Type<OptimizerQuality>& type) {
        type.Fields<&OptimizerQuality::Level, &OptimizerQuality::Value>();
    }
};

/// Shows its object only at some of the engine's quality levels:
///
///     <Optimizer>
///         <_quality Level="0" Value="false"/>     one for each level, lowest first
///         ...
class Optimizer : public Component {
public:
    static void Describe(Type<Optimizer>& type);

    const std::vector<OptimizerQuality>& Quality() const { return _quality; }

    void OnValidate() override;
    void OnStart() override;

private:
    std::vector<OptimizerQuality> _quality;
};

}  // namespace Corvane::Falvora::Utilities
