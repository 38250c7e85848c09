#include "ui/framework/popups/UIPopupHint.h"

#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PanelTween.h"
#include "engine/ui/Rect.h"
#include "engine/ui/Text.h"
#include "engine/ui/UserInterface.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/HintPresets.h"

namespace Corvane::Falvora::UI {

void UIPopupHint::Describe(Type<UIPopupHint>& type) {
    using Self = UIPopupHint;
    type.Fields<&Self::_hintBody, &Self::_triangle, &Self::_hintParent, &Self::_canvasGroup, &Self::_animationDuration,
                &Self::_tweenEase>();
}

/// It goes with the panel on which it explains something.
void UIPopupHint::OnCreate() {
    Base::OnCreate();
    _stateManager->OnStateChanging.Subscribe(this, [this](UiPanel, UiPanel) {
        if (Object().IsActive()) HideHint();
    });
}

HintPosition UIPopupHint::GetHintPosition(const Rect& rect) {
    Vector2 at = rect.ScreenCenter() / UserInterface::Of(rect.GetWorld()).ScreenSize();
    bool isLow = at.y < CENTER_START_THRESHOLD, isHigh = at.y >= CENTER_END_THRESHOLD;
    if (at.x < CENTER_START_THRESHOLD) {
        return isLow ? HintPosition::TopLeft : isHigh ? HintPosition::BottomLeft : HintPosition::Left;
    }
    if (at.x > CENTER_END_THRESHOLD) {
        return isLow ? HintPosition::TopRight : isHigh ? HintPosition::BottomRight : HintPosition::Right;
    }
    return isLow ? HintPosition::Top : HintPosition::Bottom;
}

void UIPopupHint::ShowHint(const std::string& hintHeader, const std::string& hintText, const Rect& hintButton,
                           HintPosition hintPosition, int textSize) {
    _headerText->SetText(hintHeader);
    _messageText->SetText(hintText);
    if (textSize > 0) {
        _headerText->SetFontSize(float(textSize));
        _messageText->SetFontSize(float(textSize));
    }
    InitPosition(hintButton, hintPosition);
}

void UIPopupHint::InitPosition(const Rect& hintButton, HintPosition hintPosition) {
    auto corners = hintButton.WorldCorners();
    _hintParent->Object().SetPosition({(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[1].y) / 2, 0});
    _hintParent->SetSize(hintButton.Size());

    _explained = &hintButton.Object();
    ApplyPreset(hintPosition);
    _isNewlyPlaced = true;
    AnimateShow();
}

static bool HasNewFinger(const Input& input) {
    return std::ranges::count(input.Touches(), TouchPhase::Began, &Touch::phase) > 0;
}

void UIPopupHint::OnLateFrame() {
    const Input* input = UserInterface::Of(GetWorld()).GetInput();
    if (!_explained || !_explained->IsActive() || (input && HasNewFinger(*input))) HideHint();
    if (!std::exchange(_isNewlyPlaced, false)) return;

    // Only now is it known how large the bubble is. If it doesn't fit where it was wanted, it goes where there is room.
    _hintParent->LayOutNow();
    auto corners = _hintBody->WorldCorners();
    Vector2 middle = _hintBody->ScreenCenter(), half = Vector2(corners[2] - corners[0]) / 2.0f;
    Vector2 low = middle - half, room = UserInterface::Of(GetWorld()).ScreenSize() - (middle + half);
    if (std::min({low.x, low.y, room.x, room.y}) < 0) ApplyPreset(GetHintPosition(*_hintParent));
}

void UIPopupHint::ApplyPreset(HintPosition hintPosition) {
    const HintPreset& preset = HintPresets::Instance().GetPresetByPosition(hintPosition);
    _hintBody->SetPivot(preset.Pivot);
    _hintBody->SetAnchors(preset.AnchorMin, preset.AnchorMax);
    _hintBody->SetAnchoredPosition(preset.AnchoredPosition);
    _triangle->Object().SetLocalRotation(FromEulerDegrees(0, 0, preset.TriangleRotation));
    _triangle->SetAnchors(preset.TriangleAnchorMin, preset.TriangleAnchorMax);
    _triangle->SetAnchoredPosition(preset.TriangleAnchoredPosition);
}

void UIPopupHint::AnimateShow() {
    _canvasGroup->SetAlpha(0);
    Animate(AnimationType::Show, 1);
}

void UIPopupHint::HideHint() {
    if (_currentAnimationType != AnimationType::Hide) AnimateHide();
}

void UIPopupHint::AnimateHide() {
    Animate(AnimationType::Hide, 0);
}

void UIPopupHint::Animate(AnimationType type, float alpha) {
    StopAnimationIfPlaying();
    _currentAnimationType = type;
    _currentAnimation =
        FadeTo(*_canvasGroup, alpha, {_animationDuration, _tweenEase}, {this, &UIPopupHint::OnAnimationEnded});
}

void UIPopupHint::OnAnimationEnded() {
    if (_currentAnimationType == AnimationType::Hide) Object().SetActive(false);
    _currentAnimationType = AnimationType::None;
}

void UIPopupHint::StopAnimationIfPlaying() {
    _currentAnimation.Kill();
    _currentAnimationType = AnimationType::None;
}

}  // namespace Corvane::Falvora::UI
