#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Lets a lens flare flicker.
class FlareBrightnessRandomizer : public Component {
public:
    void OnValidate() override;
    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<FlareBrightnessRandomizer>& type);

private:
    Ref<LensFlare> _flare;
    float defaultScale = 1;
};

}  // namespace Corvane::Falvora::Effects
