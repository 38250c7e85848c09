/*
 * Hands the lightning's colours, cone and direction to the shaders each frame while it is in use,
 * and switches the effect's keyword off when the component is disabled.
 */
#include "presentation/weather/Thunderstorm.h"

#include "engine/graphics/ShaderGlobals.h"

namespace Corvane::Falvora::Effects {

static const NameId& ThunderstormKeyword() {
    static const NameId Keyword = "USE_EFFECT_THUNDERSTORM";
    return Keyword;
}

void Thunderstorm::Describe(Type<Thunderstorm>& type) {
    using Self = Thunderstorm;
    type.Fields<&Self::_useThunderstorm, &Self::_lightningColor, &Self::_lightningCone, &Self::_lightningBrightness>();
}

void Thunderstorm::OnFrame() {
    static const NameId SkyColor = "_LightningSkyColor", FlashColor = "_LightningColor",
                        Direction = "_LightningDirection";
    ShaderGlobals::SetKeyword(ThunderstormKeyword(), _useThunderstorm);
    if (!_useThunderstorm) return;
    const Color& color = _lightningColor;
    ShaderGlobals::SetColor(SkyColor, color);
    // Brightness scales the colour but not the alpha: by default (1, 1, 2) becomes (2, 2, 4).
    ShaderGlobals::SetVector(FlashColor, {Vector3(color.r, color.g, color.b) * _lightningBrightness, color.a});
    ShaderGlobals::SetVector(Direction, {Object().Forward(), _lightningCone});
}

void Thunderstorm::OnDisable() {
    // The keyword is global and would stay on without this.
    ShaderGlobals::SetKeyword(ThunderstormKeyword(), false);
}

}  // namespace Corvane::Falvora::Effects
