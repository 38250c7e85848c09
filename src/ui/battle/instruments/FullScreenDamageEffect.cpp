/*
 * Eases the opacity of the image towards the wanted intensity in each frame, and switches the
 * image off once it is as good as transparent.
 */
#include "ui/battle/instruments/FullScreenDamageEffect.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void FullScreenDamageEffect::Describe(Type<FullScreenDamageEffect>& type) {
    type.Fields<&FullScreenDamageEffect::_effectImage>();
}

void FullScreenDamageEffect::OnFrame() {
    constexpr float SmoothTime = 0.1f, Unseen = 0.004f;
    // _alphaRef carries the speed of the easing from one frame to the next.
    _alpha = SmoothDamp(_alpha, _targetAlpha, _alphaRef, SmoothTime, Time::Delta());
    _effectImage->SetAlpha(_alpha);
    _effectImage->SetEnabled(_alpha > Unseen);  // covering the screen is dear, even with nothing
}

}  // namespace Corvane::Falvora::UI
