#include "ui/framework/UiPanelBehaviour.h"

#include <algorithm>

#include "engine/ui/PanelTween.h"
#include "ui/framework/UiConstants.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void UiPanelBehaviour::Describe(Type<UiPanelBehaviour>& type) {
    type.Fields<&UiPanelBehaviour::Id, &UiPanelBehaviour::AdditionalPanels, &UiPanelBehaviour::_priority>();
    type.Inject<&UiPanelBehaviour::InitUiManager>();
}

void UiPanelBehaviour::OnCreate() {
    for (PanelTween* tween : Object().GetAllBelow<PanelTween>()) {
        tween->SetDuration(GetAnimationDuration());
        _tweeners.push_back(tween);
    }
    SetHiddenState();
}

float UiPanelBehaviour::GetAnimationDuration() const {
    return UiConstants::AnimationDuration();
}

void UiPanelBehaviour::Show(bool animated) {
    PlayShowAnimation();
    if (!animated)
        for (auto& tween : _tweeners) tween->JumpToEnd();
    _shown = true;
    OnPanelShown(*this);
}

void UiPanelBehaviour::Hide(bool animated) {
    if (animated && HasAnimations() && Object().IsActive()) {  // what is hidden already must not flash up
        PlayHideAnimation();
    } else {
        SetHiddenState();
    }
    _shown = false;
    OnPanelHidden(*this);
}

bool UiPanelBehaviour::IsAnimating() const {
    return std::ranges::any_of(_tweeners, [](auto& tween) { return tween->IsRunning(); });
}

void UiPanelBehaviour::PlayHideAnimation() {
    for (auto& tween : _tweeners) {
        tween->SetOpened(true);
        tween->Play();
    }
}

void UiPanelBehaviour::PlayShowAnimation() {
    for (auto& tween : _tweeners) {
        tween->SetOpened(false);
        tween->Play();
    }
    Object().SetActive(true);
}

void UiPanelBehaviour::SetHiddenState() {
    for (auto& tween : _tweeners) tween->SetOpened(false);
    Object().SetActive(false);
}

}  // namespace Corvane::Falvora::UI
