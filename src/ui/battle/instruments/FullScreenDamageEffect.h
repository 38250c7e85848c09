#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// Reddens the edges of the screen.
class FullScreenDamageEffect : public Component {
public:
    static void Describe(Type<FullScreenDamageEffect>& type);

    /// 0 to 1; it fades there.
    void SetEffectIntensity(float intensity) { _targetAlpha = intensity; }

    void OnFrame() override;

private:
    Ref<Image> _effectImage;
    float _targetAlpha = 0, _alpha = 0, _alphaRef = 0;
};

}  // namespace Corvane::Falvora::UI
