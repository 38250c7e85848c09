#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

enum class GlobalFogMode { Off, Linear, Exponential, ExponentialSquared };
enum class UseGradientFog { OFF, XY, ZY };

/// Tints the fog from one side of the map to the other, and from the ground upwards. It acts once, in its first frame.
class GradientFogControl : public Component {
public:
    // The scene's distance fog, as it is found at the start.
    GlobalFogMode globalFogMode = GlobalFogMode::Off;
    Color GlobalFogColor;
    float GlobalFogDensity = 0, GlobalFogStart = 0, GlobalFogEnd = 0;

    UseGradientFog useGradientFog = UseGradientFog::OFF;
    /// Low down where the axis begins and where it ends, then the same high up. Alpha: how far each replaces the fog's
    /// own.
    Color FogColor0{0, 0, 0, 0}, FogColor1{0, 0, 0, 0}, FogColor2{0, 0, 0, 0}, FogColor3{0, 0, 0, 0};
    /// Where the colours stand: from x to y along the axis, from z to w in height.
    Vector4 FogDistance{0};

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;
    static void Describe(Type<GradientFogControl>& type);
};

}  // namespace Corvane::Falvora::Effects
