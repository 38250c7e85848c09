#pragma once

#include "engine/ui/Tween.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/framework/popups/UIPopup.h"

namespace Corvane::Falvora::UI {

/// A bubble that points at something on the screen and explains it. The state manager opens it. The next finger closes
/// it and reaches what lies below, unless that is what was explained.
class UIPopupHint : public UIPopup {
public:
    using Base = UIPopup;
    static void Describe(Type<UIPopupHint>& type);

    // Up to and from which share of the screen's width the bubble stands to a side.
    static constexpr float CENTER_START_THRESHOLD = 0.35f;
    static constexpr float CENTER_END_THRESHOLD = 0.7f;
    /// Where there is room for it.
    static HintPosition GetHintPosition(const Rect& rect);

    /// A text size of 0 leaves the letters as they are.
    void ShowHint(const std::string& hintHeader, const std::string& hintText, const Rect& hintButton,
                  HintPosition hintPosition, int textSize = 0);
    void InitPosition(const Rect& hintButton, HintPosition hintPosition);
    void AnimateShow();
    void HideHint();
    void AnimateHide();
    void StopAnimationIfPlaying();

    void OnCreate() override;
    void OnLateFrame() override;

private:
    enum class AnimationType { None, Show, Hide };

    void ApplyPreset(HintPosition hintPosition);
    void Animate(AnimationType type, float alpha);
    void OnAnimationEnded();

    Ref<Rect> _hintBody, _triangle;
    Ref<Rect> _hintParent;  // lies over what is explained
    Ref<CanvasGroup> _canvasGroup;
    float _animationDuration = 0.15f;
    Ease _tweenEase = Ease::OutCubic;
    AnimationType _currentAnimationType = AnimationType::None;
    Tween _currentAnimation;
    Ref<SceneObject> _explained;
    bool _isNewlyPlaced = false;
};

}  // namespace Corvane::Falvora::UI
