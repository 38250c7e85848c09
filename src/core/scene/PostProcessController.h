#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Lets the camera on its object post-process only at the highest graphics level, and only if the player wants it.
class PostProcessController : public Component {
public:
    /// Tells all of them.
    static void OnPostProcessChanged();

    void OnValidate() override;
    void OnCreate() override;
    void OnStart() override { ApplySettings(); }
    void OnDestroy() override;
    static void Describe(Type<PostProcessController>& type);

private:
    void ApplySettings();

    Ref<PostProcess> seekPostProcessing;
};

}  // namespace Corvane::Falvora::Effects
