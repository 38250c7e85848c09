#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Utilities {

/// Shows its object only while the player has post-processing on, or only while he has it off.
class PostProcessOptimizer : public Component {
public:
    static void Describe(Type<PostProcessOptimizer>& type);

    bool whenEnabled = true;

    void ApplySettings();
    static void ApplyAllSettings();

    void OnCreate() override;
    void OnStart() override { ApplySettings(); }
    void OnDestroy() override;
};

}  // namespace Corvane::Falvora::Utilities
