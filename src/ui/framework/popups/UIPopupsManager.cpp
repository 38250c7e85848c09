#include "ui/framework/popups/UIPopupsManager.h"

#include "core/extensions/SceneExtensions.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

static constexpr float LongestFrame = 0.1f;  // seconds; nobody reads while a scene loads

UIPopupsManager::UIPopupsManager(Updater& updater, UiStateManagersContainer& stateManagerContainer)
    : _stateManagerContainer(stateManagerContainer) {
    updater.StartUpdate(this);
}

std::shared_ptr<const PopupData> UIPopupsManager::ShowPopup(PopupData data) {
    if (data.Type == UiPanel::PopupRateUs) _rateUsWasShown = true;
    _popupsQueue.push_back(std::make_shared<const PopupData>(std::move(data)));
    return _popupsQueue.back();
}

void UIPopupsManager::Show(UiPanel type, const std::string& header, const std::string& text, Callback<> onAgree,
                           Callback<> onCancellation, const std::string& showReason, bool skipable) {
    auto isTheSame = [&](const std::shared_ptr<const PopupData>& other) {
        return other && other->Type == type && other->Header == header && other->Text == text &&
               other->OnAgree == onAgree && other->OnCancellation == onCancellation;
    };
    if (isTheSame(_currentPopup) || std::ranges::any_of(_popupsQueue, isTheSame)) return;
    ShowPopup({.Header = header,
               .Text = text,
               .Type = type,
               .OnAgree = std::move(onAgree),
               .OnCancellation = std::move(onCancellation),
               .Skipable = skipable,
               .ShowReason = showReason});
}

bool UIPopupsManager::AnyActivePopups() const {
    return _currentPopup && _currentPanel && _currentPanel->Object().IsActive();
}

/// Between scenes requests are dropped, but the player shall hear of what he has won, and of why he had to leave.
static bool WaitsForScene(const PopupData& request, const UiStateManager* stateManager) {
    if (request.Type == UiPanel::PopupMessage) return !stateManager;
    return request.Type == UiPanel::PopupReward && (!stateManager || !stateManager->HasPanel(request.Type));
}

void UIPopupsManager::Update(float) {
    _shownSeconds += std::min(Time::UnscaledDelta(), LongestFrame);
    if (_currentPopup && _currentPanel.IsDestroyed()) OnSceneGone();
    if (_currentPopup && _currentPopup->Skipable) HandleBackKey();
    if (_popupsQueue.empty() || AnyActivePopups()) return;
    if (WaitsForScene(*_popupsQueue.back(), _stateManagerContainer.ActualStateManager())) return;
    auto newest = std::move(_popupsQueue.back());
    _popupsQueue.pop_back();
    ShowCurrentPopup(std::move(newest));
}

/// A message that tells why the player has to leave a scene must not vanish with it, nor what he hasn't taken yet.
void UIPopupsManager::OnSceneGone() {
    constexpr float ReadingSeconds = 1.5f;
    const bool isUnread = _currentPopup->Type == UiPanel::PopupMessage && _shownSeconds < ReadingSeconds;
    if (isUnread || _currentPopup->Type == UiPanel::PopupReward) _popupsQueue.push_back(_currentPopup);
    ForgetCurrentPopup();
}

void UIPopupsManager::HandleBackKey() {
    if (!Input::Current().TakeBack()) return;
    if (ReadyToExit) {
        GlobalExtensions::Quit();
    } else {
        HideCurrentPopup();
    }
}

void UIPopupsManager::ShowCurrentPopup(std::shared_ptr<const PopupData> data) {
    UiStateManager* stateManager = _stateManagerContainer.ActualStateManager();
    if (!stateManager) return;
    if (!stateManager->HasPanel(data->Type)) {
        return Log::Error("This scene has no popup " + EnumToText(data->Type) + " to show: " + data->Text);
    }
    auto* popup = stateManager->GetPanel<UIPopup>(data->Type);
    if (!popup) return Log::Error(EnumToText(data->Type) + " is no popup");

    _currentPopup = data;
    _currentPanel = popup;
    _shownSeconds = 0;
    stateManager->ShowAdditionalPanel(data->Type, true);
    popup->SetPriorityOverride(data->CustomPriority);
    popup->OnPanelHidden.Subscribe(this, &UIPopupsManager::OnPopupHidden);
    popup->Setup(data);
    stateManager->UpdatePanelsOrder();
}

void UIPopupsManager::HidePopup(const std::shared_ptr<const PopupData>& data) {
    if (IsActivePopup(data)) HideCurrentPopup();
}

void UIPopupsManager::HideCurrentPopup() {
    UiStateManager* stateManager = _stateManagerContainer.ActualStateManager();
    if (_currentPopup && stateManager) stateManager->HideAdditionalPanel(_currentPopup->Type, true);
}

void UIPopupsManager::OnPopupHidden(UiPanelBehaviour& panel) {
    panel.OnPanelHidden.Unsubscribe(this, &UIPopupsManager::OnPopupHidden);
    if (&panel == _currentPanel.Get()) ForgetCurrentPopup();
}

void UIPopupsManager::ForgetCurrentPopup() {
    _currentPopup = nullptr;
    _currentPanel = nullptr;
    ReadyToExit = false;
}

}  // namespace Corvane::Falvora::UI
