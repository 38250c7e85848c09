/*
 * Flashes an arrow by a tween that feeds SetAlpha, which writes the mesh's colour property.
 */
#include "tutorial/map/TutorialArrow.h"

#include "engine/graphics/MeshRenderer.h"

namespace Corvane::Falvora::Tutorial {

void TutorialArrow::Describe(Type<TutorialArrow>& type) {
    type.Fields<&TutorialArrow::_arrowMesh>();
}

void TutorialArrow::SetAlpha(float alpha) {
    static const NameId colorProperty("_Color");
    _arrowMesh->properties.Set(colorProperty, Color{1, 1, 1, std::min(alpha, 1.0f)});
}

void TutorialArrow::AnimateBlink() {
    constexpr float Brightest = 2;  // beyond opaque, so that it stays so for a moment
    // Two running tweens would both write the alpha, so the old one ends first. Values from 2 down
    // to 1 are all drawn as 1.
    _currentTween.Kill();
    _currentTween = Tween::Start(Brightest, 0, {BLINK_DURATION, BLINK_EASE}, {this, &TutorialArrow::SetAlpha});
}

}  // namespace Corvane::Falvora::Tutorial
