#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Component.h"
#include "engine/ui/Tween.h"

namespace Corvane::Falvora::Tutorial {

/// One arrow of the route. It is seen only while its flash fades.
class TutorialArrow : public Component {
public:
    static constexpr float BLINK_DURATION = 2.5f;  // real seconds
    static constexpr Ease BLINK_EASE = Ease::OutCubic;

    static void Describe(Type<TutorialArrow>& type);

    void SetAlpha(float alpha);
    void AnimateBlink();

    void OnEnable() override { SetAlpha(0); }

private:
    Ref<MeshRenderer> _arrowMesh;
    Tween _currentTween;
};

}  // namespace Corvane::Falvora::Tutorial
