#pragma once

#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/settings/OptionToggles.h"

namespace Corvane::Falvora::UI {

class SwitchToggle;

/// The tab on which the player says how the game looks, with the links to the small print.
class UISettingsGeneral : public Component {
public:
    static void Describe(Type<UISettingsGeneral>& type);
    void Init(UIPopupsManager& popups) { _popups = &popups; }

    /// The new level comes a second later, behind a popup. Whoever leaves before that keeps the old one.
    void OnGraphicsSettingsChanged(bool enabled);
    void OnHudColorSettingsChanged(bool enabled);
    void OnPostProcessingSettingsChanged();
    void OnVerticalSyncSettingsChanged();
    void OnShowFPSSettingsChanged();

    void OpenAgreements();
    void OpenPrivacyPolicy();
    void OpenSocialCommunity();
    void OpenSocialNetworkPage();

    void OnStart() override;
    void OnDisable() override { EndLevelChange(); }

private:
    Routine ChangeLevel(int level);
    void EndLevelChange();

    Ref<ToggleGroup> _graphicsGroup, _hudColorGroup;
    OptionToggles _graphicsToggles, _hudColorToggles;  // no name in a list may contain another
    Ref<SwitchToggle> _postProcessing, _verticalSync, _showFps;
    UIPopupsManager* _popups = nullptr;
    std::shared_ptr<const PopupData> _loadingPopup;  // while the level changes
};

}  // namespace Corvane::Falvora::UI
