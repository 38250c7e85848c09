/*
 * Applies the gradient fog to the shaders, and the distance fog to the scene, in a single frame.
 * OnStart copies the scene's fog into the public fields and the first OnFrame writes them back, so
 * a change to them must fall between the two. After that the component is disabled, and a later
 * change takes effect only once it is enabled again.
 */
#include "presentation/weather/GradientFogControl.h"

#include "engine/graphics/Graphics.h"
#include "engine/graphics/ShaderGlobals.h"

namespace Corvane::Falvora::Effects {

static void SetGradientKeywords(UseGradientFog gradient) {
    ShaderGlobals::SetKeyword("GRADIENT_FOG_XY", gradient == UseGradientFog::XY);
    ShaderGlobals::SetKeyword("GRADIENT_FOG_ZY", gradient == UseGradientFog::ZY);
    for (const char* keyword : {"GRADIENT_FOG_X", "GRADIENT_FOG_Y", "GRADIENT_FOG_Z"})
        ShaderGlobals::SetKeyword(keyword, false);
}

void GradientFogControl::Describe(Type<GradientFogControl>& type) {
    using Self = GradientFogControl;
    type.Fields<&Self::useGradientFog, &Self::FogColor0, &Self::FogColor1, &Self::FogColor2, &Self::FogColor3,
                &Self::FogDistance>();
}

void GradientFogControl::OnStart() {
    const Surroundings& around = Graphics::Of(GetWorld()).surroundings;
    // Converted by number, here and back in OnFrame, so both enums must keep the same order.
    globalFogMode = GlobalFogMode(around.fogMode);
    GlobalFogColor = around.fogColor;
    GlobalFogDensity = around.fogDensity;
    GlobalFogStart = around.fogStart;
    GlobalFogEnd = around.fogEnd;
}

void GradientFogControl::OnFrame() {
    SetGradientKeywords(useGradientFog);
    ShaderGlobals::SetColor("_FogColor0", FogColor0);
    ShaderGlobals::SetColor("_FogColor1", FogColor1);
    ShaderGlobals::SetColor("_FogColor2", FogColor2);
    ShaderGlobals::SetColor("_FogColor3", FogColor3);
    ShaderGlobals::SetVector("_FogDistance", FogDistance);

    Surroundings& around = Graphics::Of(GetWorld()).surroundings;
    around.fogMode = FogMode(globalFogMode);
    around.fogColor = GlobalFogColor;
    around.fogDensity = GlobalFogDensity;
    around.fogStart = GlobalFogStart;
    around.fogEnd = GlobalFogEnd;
    SetEnabled(false);
}

void GradientFogControl::OnDestroy() {
    // Shader globals outlast the component. This can't be done on disabling, because OnFrame
    // disables the component at once and the gradient would be lost.
    SetGradientKeywords(UseGradientFog::OFF);
}

}  // namespace Corvane::Falvora::Effects
