#pragma once

#include <memory>
#include <vector>

#include "core/IPopups.h"
#include "core/Updater.h"
#include "ui/framework/UiStateManagersContainer.h"
#include "ui/framework/popups/PopupData.h"
#include "ui/framework/popups/UIPopup.h"

namespace Corvane::Falvora::UI {

/// Shows popups in whatever scene the player is, one at a time and the newest first. The back key closes one that may
/// be skipped.
class UIPopupsManager : public Tracked, public IUpdatable, public IPopups {
public:
    UIPopupsManager(Updater& updater, UiStateManagersContainer& stateManagerContainer);

    /// From the next frame on, when its turn has come. Keep the result only to ask for it here.
    std::shared_ptr<const PopupData> ShowPopup(PopupData data);
    void Show(UiPanel type, const std::string& header, const std::string& text, Callback<> onAgree = {},
              Callback<> onCancellation = {}, const std::string& showReason = {}, bool skipable = true) override;
    /// Nothing if it isn't the one that is shown.
    void HidePopup(const std::shared_ptr<const PopupData>& data);
    void HideCurrentPopup();

    const std::shared_ptr<const PopupData>& CurrentPopup() const { return _currentPopup; }
    bool IsActivePopup(const std::shared_ptr<const PopupData>& data) const { return data && data == _currentPopup; }
    bool AnyActivePopups() const;

    /// The player has been asked to rate the game since it was started.
    bool RateUsWasShown() const { return _rateUsWasShown; }
    /// He has just been asked whether he wants to leave: going back once more means yes.
    bool ReadyToExit = false;

    void Update(float deltaTime) override;

private:
    void OnSceneGone();
    void HandleBackKey();
    void ShowCurrentPopup(std::shared_ptr<const PopupData> data);
    void OnPopupHidden(UiPanelBehaviour& panel);
    void ForgetCurrentPopup();

    std::vector<std::shared_ptr<const PopupData>> _popupsQueue;  // the last one is shown first
    std::shared_ptr<const PopupData> _currentPopup;
    Ref<UIPopup> _currentPanel;  // that shows it
    float _shownSeconds = 0;
    UiStateManagersContainer& _stateManagerContainer;
    bool _rateUsWasShown = false;
};

}  // namespace Corvane::Falvora::UI
