/*
 * Shows the saved graphic settings on start, then saves and applies each change. A new graphics
 * level takes a longer way: ChangeLevel opens a popup, waits, saves and applies, and
 * EndLevelChange closes the popup and sets the toggles to the saved level. _loadingPopup is both
 * the popup to close and the sign that a change is running. Init must have given the popups before
 * a level is picked.
 */
#include "ui/hangar/settings/UISettingsGeneral.h"

#include "core/settings/GraphicSettings.h"
#include "core/settings/WebPages.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "ui/framework/widgets/SwitchToggle.h"

namespace Corvane::Falvora::UI {

using GraphicSettings::GetSettingValue;

static constexpr float LevelChangeSeconds = 1;

// Finds the place of the group's active toggle by name: the first entry whose name is contained in
// the active one's. With entries named A, B and C and C active, the result is 2. If no toggle is
// active or no name fits there is no result, and the callers then change nothing.
static std::optional<int> ChosenOption(const ToggleGroup& group, const OptionToggles& toggles) {
    std::vector<Toggle*> active = group.ActiveToggles();
    if (active.empty()) return std::nullopt;
    for (int i = 0; i < std::ssize(toggles); ++i)
        if (active.front()->Object().Name().find(toggles[i]->Object().Name()) != std::string::npos) return i;
    return std::nullopt;
}

static void SaveAndApply(GraphicSettingsType type, int value) {
    GraphicSettings::SaveSettingValue(type, value);
    GraphicSettings::ApplySetting(type);
}

void UISettingsGeneral::Describe(Type<UISettingsGeneral>& type) {
    using Self = UISettingsGeneral;
    type.Fields<&Self::_graphicsGroup, &Self::_graphicsToggles, &Self::_hudColorGroup, &Self::_hudColorToggles,
                &Self::_postProcessing, &Self::_verticalSync, &Self::_showFps>();
    type.Operations<&Self::OnPostProcessingSettingsChanged, &Self::OnVerticalSyncSettingsChanged,
                    &Self::OnShowFPSSettingsChanged, &Self::OpenAgreements, &Self::OpenPrivacyPolicy,
                    &Self::OpenSocialCommunity, &Self::OpenSocialNetworkPage>();
}

void UISettingsGeneral::OnStart() {
    // Silent and ahead of the subscription, so showing the saved level doesn't start a level
    // change.
    ShowOption(_graphicsToggles, GetSettingValue(GraphicSettingsType::GraphicsLevel));
    for (auto& toggle : _graphicsToggles)
        toggle->OnValueChanged.Subscribe(this, &UISettingsGeneral::OnGraphicsSettingsChanged);
    ShowOption(_hudColorToggles, GetSettingValue(GraphicSettingsType::HUDColor));
    for (auto& toggle : _hudColorToggles)
        toggle->OnValueChanged.Subscribe(this, &UISettingsGeneral::OnHudColorSettingsChanged);
    _postProcessing->SetOn(GetSettingValue(GraphicSettingsType::PostProcessing) != 0);
    _verticalSync->SetOn(GetSettingValue(GraphicSettingsType::VerticalSync) != 0);
    _showFps->SetOn(GetSettingValue(GraphicSettingsType::ShowFPS) != 0);
}

void UISettingsGeneral::OnGraphicsSettingsChanged(bool) {
    // The bool isn't needed, because the group is asked which toggle is on now.
    if (auto level = ChosenOption(*_graphicsGroup, _graphicsToggles)) StartRoutine(ChangeLevel(*level));
}

Routine UISettingsGeneral::ChangeLevel(int level) {
    // One change at a time: a press during the wait is dropped here, and EndLevelChange later
    // turns the toggles back to the level that was saved.
    if (_loadingPopup) co_return;
    _loadingPopup = _popups->ShowPopup({.Header = ToUpper(Translate("UILoading")), .Type = UiPanel::PopupLoading});
    co_await Seconds(LevelChangeSeconds);
    // Saved before EndLevelChange, which reads the setting to choose the toggle it shows.
    SaveAndApply(GraphicSettingsType::GraphicsLevel, level);
    EndLevelChange();
}

/// The toggles show what holds, whatever has been pressed meanwhile.
void UISettingsGeneral::EndLevelChange() {
    // OnDisable calls this too, when there may be no change to end.
    if (!_loadingPopup) return;
    // The member is emptied before HidePopup runs, so from here on a new change can start.
    _popups->HidePopup(std::exchange(_loadingPopup, nullptr));
    ShowOption(_graphicsToggles, GetSettingValue(GraphicSettingsType::GraphicsLevel));
}

void UISettingsGeneral::OnHudColorSettingsChanged(bool) {
    // Applied at once, without the popup and the wait of the graphics level.
    if (auto scheme = ChosenOption(*_hudColorGroup, _hudColorToggles))
        SaveAndApply(GraphicSettingsType::HUDColor, *scheme);
}

void UISettingsGeneral::OnPostProcessingSettingsChanged() {
    // The bool becomes 1 or 0, which OnStart reads back with a test against 0.
    SaveAndApply(GraphicSettingsType::PostProcessing, _postProcessing->IsOn());
}

void UISettingsGeneral::OnVerticalSyncSettingsChanged() {
    SaveAndApply(GraphicSettingsType::VerticalSync, _verticalSync->IsOn());
}

void UISettingsGeneral::OnShowFPSSettingsChanged() {
    SaveAndApply(GraphicSettingsType::ShowFPS, _showFps->IsOn());
}

void UISettingsGeneral::OpenAgreements() {
    WebPages::Open(&WebPages::Agreements);
}

void UISettingsGeneral::OpenPrivacyPolicy() {
    WebPages::Open(&WebPages::PrivacyPolicy);
}

void UISettingsGeneral::OpenSocialCommunity() {
    WebPages::Open(&WebPages::SocialCommunity);
}

void UISettingsGeneral::OpenSocialNetworkPage() {
    Log::Error("The game has no page on this social network");
}

}  // namespace Corvane::Falvora::UI
