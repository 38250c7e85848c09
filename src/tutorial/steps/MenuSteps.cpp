#include "tutorial/steps/MenuSteps.h"

#include "core/PromiseUtils.h"
#include "data/StaticGameConfig.h"
#include "services/application/RateUsUtility.h"
#include "tutorial/TutorialFactory.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/steps/GenerateRandomNameStep.h"
#include "tutorial/steps/LockShopScroll.h"
#include "ui/hangar/aircraft/AircraftStoragePanel.h"
#include "ui/hangar/upgrades/AircraftUpgradePanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::Tutorial {

void AddMenuSteps(TutorialStepTable& table) {
    using Type = TutorialStepType;
    using Keys = TutorialFactory;
    table.Add<ShowPanelTutorialStep>(Type::ShowPanel, [](auto& step, const StepParameters& with) {
        step.Setup(with.Enum<UiPanel>(Keys::TUTORIAL_PANEL_NAME_KEY));
    });
    table.Add<ShowPlaneInHangarTutorialStep>(Type::ShowPlaneInHangar, [](auto& step, const StepParameters& with) {
        step.Setup(with.Int(Keys::TUTORIAL_PLANE_ID_KEY));
    });
    table.Add<ReplaceOfferStep>(Type::ReplaceOffer, [](auto& step, const StepParameters& with) {
        step.Setup(with.Text(Keys::TUTORIAL_BUTTON_ID_KEY), with.Int(Keys::TUTORIAL_OFFER_ID_KEY));
    });
    table.Add<ApplyRewardSourceFilterStep>(Type::ApplyRewardsFilterStep, [](auto& step, const StepParameters& with) {
        step.Setup(with.Enum<RewardSource>(Keys::TUTORIAL_REWARD_FILTER_KEY));
    });
    table.Add<SkipBuyAircraftDialogStep>(Type::SkipBuyAircraftDialog);
    table.Add<SkipBuyWeaponDialogStep>(Type::SkipBuyWeaponDialog);
    table.Add<SkipUpgradeConfirmationStep>(Type::SkipNextUpgradeConfirmation);
    table.Add<LockAircraftShopScroll>(Type::LockAircraftShopScroll);
    table.Add<LockWeaponShopScroll>(Type::LockWeaponShopScroll);
    table.Add<GenerateRandomNameStep>(Type::GenerateRandomName);
    table.Add<ShowTutorialRewardsStep>(Type::ShowTutorialRewards);
    table.Add<ShowRateUsAfterTutorialStep>(Type::ShowRateUsStep);
}

// ---- going somewhere ----

/// A step may begin in the middle of a switch, with the news that a panel has opened. In an instant one, the state that
/// still counts as current is then closed already.
bool PanelStep::CanSwitch() const {
    if (!_uiStateManager || _uiStateManager->IsSwitching() || _uiStateManager->IsAnimatingPanel()) return false;
    UiPanel current = _uiStateManager->CurrentState();
    return current == UiPanel::Undefined || _uiStateManager->IsPanelOpenedNow(current);
}

Promise PanelStep::SwitchTo(UiPanel panel, UiStateSwitchMode mode, bool saveCurrent) {
    Promise calm = CanSwitch() ? Promise::Resolved() : PromiseUtils::WaitUntil(this, [this] { return CanSwitch(); });
    return calm.Then(this, [=, this] { _uiStateManager->ChangeState(panel, mode, saveCurrent); });
}

Promise ShowPanelTutorialStep::ExecuteStep() {
    return _uiStateManager->IsPanelOpenedNow(_panelToShow) ? Promise::Resolved() : SwitchTo(_panelToShow);
}

Promise ShowPlaneInHangarTutorialStep::ExecuteStep() {
    constexpr float SettlingSeconds = 0.1f;
    Promise opened = Promise::Resolved();
    if (!_uiStateManager->IsPanelOpenedNow(UiPanel::AircraftHangar)) {
        SelectItsKit();
        opened = SwitchTo(UiPanel::AircraftHangar).Then(this, [] { return PromiseUtils::WaitTime(SettlingSeconds); });
    }
    return opened.Then(this, [this] { ShowAircraft(); });
}

/// The hangar doesn't list what stands in another kit than the selected one. Who hasn't this aircraft is shown another.
void ShowPlaneInHangarTutorialStep::SelectItsKit() {
    for (const auto& kit : _profile.Kits()) {
        const bool hasNone = !_hangar.SelectedKit || !_hangar.SelectedKit->Aircraft;
        if (kit->Aircraft && (hasNone || kit->Aircraft->Key() == _planeId)) _hangar.SelectedKit = kit;
    }
}

void ShowPlaneInHangarTutorialStep::ShowAircraft() {
    if (_uiStateManager)
        _uiStateManager->GetPanel<AircraftStoragePanel>(UiPanel::AircraftHangar)->ShowAircraftById(_planeId);
}

Promise ShowTutorialRewardsStep::ExecuteStep() {
    return SwitchTo(UiPanel::TutorialRewards, UiStateSwitchMode::Animation, false);
}

// ---- buying ----

void SkipBuyAircraftDialogStep::Act() {
    _uiStateManager->GetPanel<AircraftsShopPanel>(UiPanel::AircraftShop)->SkipNextPurchaseConfirmation();
}

void SkipBuyWeaponDialogStep::Act() {
    _uiStateManager->GetPanel<WeaponShopPanel>(UiPanel::WeaponShop)->SkipNextBuyWeaponDialog();
}

void SkipUpgradeConfirmationStep::Act() {
    _uiStateManager->GetPanel<AircraftUpgradePanel>(UiPanel::AircraftUpgrade)->SkipNextConfirmationWindow();
}

void ReplaceOfferStep::Setup(std::string buttonId, int offerId) {
    _buttonId = std::move(buttonId);
    _offerId = offerId;
}

Promise ReplaceOfferStep::ExecuteStep() {
    BuyButton* button = TutorialUtils::GetOfferButtonForTutorial(*_uiStateManager, _buttonId);
    if (!button) return Promise::Rejected({"Exception", "Button is null for id " + _buttonId + "!", ""});
    auto newOffer = _itemShopManager.GetOfferById(_offerId);
    if (!newOffer) return Promise::Rejected({"ArgumentNullException", "newOffer", ""});
    if (!button->OverrideCurrentOffer(newOffer)) return Promise::Rejected({"Exception", "Offer keys mismatch!", ""});
    return Promise::Resolved();
}

// ---- popups ----

void ApplyRewardSourceFilterStep::Act() {
    _rewardsManager->RegisterRewardPopupFilter(*_rewardFilter);
}

void ApplyRewardSourceFilterStep::Dispose() {
    if (_rewardsManager) _rewardsManager->UnregisterRewardPopupFilter(*_rewardFilter);
}

/// The back key closes a popup without a word to whoever asked for it, so the popup is watched.
Promise ShowRateUsAfterTutorialStep::ExecuteStep() {
    const StaticGameConfig* config = _staticDataAccessor.GameConfig();
    if (!config || !config->Project.ShowRateUsAfterTutorial) return Promise::Resolved();
    RateUsUtility::TryShowRateUs(_popupsManager, _profile, {}, {}, true);
    return PromiseUtils::WaitUntil(this, [this] { return IsAsking(); }).Then(this, [this] {
        return PromiseUtils::WaitUntil(this, [this] { return !IsAsking(); });
    });
}

bool ShowRateUsAfterTutorialStep::IsAsking() const {
    const auto& popup = _popupsManager.CurrentPopup();
    return popup && popup->Type == UiPanel::PopupRateUs;
}

}  // namespace Corvane::Falvora::Tutorial
