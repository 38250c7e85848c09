#pragma once

#include <optional>

#include "presentation/hangar/HangarController.h"
#include "services/rewards/RewardsManager.h"
#include "services/shop/ItemShopManager.h"
#include "tutorial/ITutorialStep.h"
#include "ui/framework/UiStateManager.h"

/// Steps that prepare the menu for a lesson. The player's part is then awaited by a WaitTriggerStep.
namespace Corvane::Falvora::Tutorial {

class TutorialStepTable;

void AddMenuSteps(TutorialStepTable& table);

/// A step that works on the panels of its scene.
class PanelStep : public Tracked, public ITutorialStep {
public:
    explicit PanelStep(UiStateManager& uiStateManager) : _uiStateManager(&uiStateManager) {}
    void Dispose() override { EndCallbacks(); }

protected:
    /// Switches at once, or as soon as nothing moves any more.
    Promise SwitchTo(UiPanel panel, UiStateSwitchMode mode = UiStateSwitchMode::Instant, bool saveCurrent = true);

    Ref<UiStateManager> _uiStateManager;

private:
    bool CanSwitch() const;
};

class ShowPanelTutorialStep : public PanelStep {
public:
    using PanelStep::PanelStep;
    void Setup(UiPanel panel) { _panelToShow = panel; }
    Promise ExecuteStep() override;

private:
    UiPanel _panelToShow = UiPanel::Undefined;
};

class ShowPlaneInHangarTutorialStep : public PanelStep {
public:
    ShowPlaneInHangarTutorialStep(UiStateManager& uiStateManager, PlayerProfile& profile, HangarController& hangar)
        : PanelStep(uiStateManager), _profile(profile), _hangar(hangar) {}
    void Setup(int planeId) { _planeId = planeId; }
    Promise ExecuteStep() override;

private:
    void SelectItsKit();
    void ShowAircraft();

    PlayerProfile& _profile;
    HangarController& _hangar;
    int _planeId = 0;
};

class ShowTutorialRewardsStep : public PanelStep {
public:
    using PanelStep::PanelStep;
    Promise ExecuteStep() override;
};

class SkipBuyAircraftDialogStep : public InstantStep<PanelStep> {
public:
    using InstantStep::InstantStep;
    void Act() override;
};

class SkipBuyWeaponDialogStep : public InstantStep<PanelStep> {
public:
    using InstantStep::InstantStep;
    void Act() override;
};

/// The aircraft's next upgrade ends without the popup that tells how it went.
class SkipUpgradeConfirmationStep : public InstantStep<PanelStep> {
public:
    using InstantStep::InstantStep;
    void Act() override;
};

/// Lets a purchase button sell its item at the price of another offer, usually a hidden one.
class ReplaceOfferStep : public PanelStep {
public:
    ReplaceOfferStep(ItemShopManager& itemShopManager, UiStateManager& uiStateManager)
        : PanelStep(uiStateManager), _itemShopManager(itemShopManager) {}
    void Setup(std::string buttonId, int offerId);
    Promise ExecuteStep() override;

private:
    ItemShopManager& _itemShopManager;
    std::string _buttonId;
    int _offerId = 0;
};

/// Until the sequence ends, rewards of one source get no popup.
class ApplyRewardSourceFilterStep : public InstantStep<> {
public:
    explicit ApplyRewardSourceFilterStep(RewardsManager& rewardsManager) : _rewardsManager(&rewardsManager) {}
    void Setup(RewardSource rewardSource) { _rewardFilter.emplace(rewardSource); }
    void Act() override;
    void Dispose() override;

private:
    Ref<RewardsManager> _rewardsManager;
    std::optional<RewardSourceFilter> _rewardFilter;
};

/// Asks for a rating, if the project wants that. Done when the popup has closed, in whatever way.
class ShowRateUsAfterTutorialStep : public Tracked, public ITutorialStep {
public:
    ShowRateUsAfterTutorialStep(IStaticDataAccessor& staticDataAccessor, UIPopupsManager& popupsManager,
                                PlayerProfile& profile)
        : _staticDataAccessor(staticDataAccessor), _popupsManager(popupsManager), _profile(profile) {}
    Promise ExecuteStep() override;
    void Dispose() override { EndCallbacks(); }

private:
    bool IsAsking() const;

    IStaticDataAccessor& _staticDataAccessor;
    UIPopupsManager& _popupsManager;
    PlayerProfile& _profile;
};

}  // namespace Corvane::Falvora::Tutorial
