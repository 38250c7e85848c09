#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Lightning in the part of the sky that its object faces. When it flashes is the renderer's matter.
class Thunderstorm : public Component {
public:
    void OnFrame() override;
    void OnDisable() override;
    static void Describe(Type<Thunderstorm>& type);

private:
    bool _useThunderstorm = false;
    Color _lightningColor{1, 1, 2, 1};
    float _lightningCone = 2;  // the more, the narrower
    float _lightningBrightness = 2;
};

}  // namespace Corvane::Falvora::Effects
