#pragma once

#include "presentation/hangar/HangarController.h"
#include "services/rewards/RewardsManager.h"
#include "services/roulette/RouletteService.h"
#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora::UI {

class RouletteController;
class WeaponStatsWidget;

/// The event's wheel, on which the player spends event points. Of its windows one is open at a time: the wheel, the
/// shop for points, or a question. The server decides a spin at its start; whatever becomes of the spin, the prize is
/// shown in the reward popup.
class RoulettePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<RoulettePanel>& type);
    void Init(ShopViewSettings& viewSettings, TablesManager& tablesManager, HangarController& hangar,
              RouletteService& rouletteService, RewardsManager& rewardsManager, AnalyticsService& analytics,
              PlayerProfile& profile, UIPopupsManager& popups, DynamicServer& server);

    /// Shows that slot's prize in full.
    void SetupElementInfo(UIRewardItem& slot);
    bool IsSpinning() const { return _rouletteSpinning; }

    // These do nothing while the wheel spins.
    void OnSpinButtonClick();
    void StartRoulette();
    void OpenCurrencyShop() { OpenWindow(*_currencyShop); }
    void CloseCurrencyShop() { OpenRouletteWindow(); }
    void OpenSpinApproveWindow() { OpenWindow(*_spinApproveMessage); }
    /// Asks whether he wants to buy the points that he has chosen in the shop.
    void OpenSpinShopMessage() { OpenWindow(*_buyPointsApprove); }
    void OpenSpinNoPointsMessage() { OpenWindow(*_openPointsShopPopup); }
    void OpenInfoMessage();
    void GoBack();

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void OnRouletteItems(const ChestRewardList&, int);
    void FillEventData();
    void UpdatePoints();
    void UpdatePrices();
    void ShowStatistics(const Reward& reward);
    void ShowNameOrAmount(const Reward& reward);
    void ShowPicture(const std::shared_ptr<Reward>& reward);
    void HideElementInfo();

    void OnSpinStart();
    void OnRouletteReward(const std::shared_ptr<Reward>& reward);
    void OnSpinFailed();
    void OnSpinEnd();
    void ShowWonReward();

    void OpenRouletteWindow();
    void OpenWindow(SceneObject& window);

    Ref<SceneObject> _roulette, _currencyShop, _spinApproveMessage, _buyPointsApprove, _openPointsShopPopup;
    Ref<RouletteController> _rouletteController;
    std::vector<Ref<UIRewardItem>> _rouletteItems;  // in the controller's order
    Ref<WeaponStatsWidget> _weaponStats;
    Ref<Image> _offerImage, _currency;
    Ref<SceneObject> _offerImage3D;
    Ref<SceneObject> _placeHolder;            // while the wheel spins
    Ref<SceneObject> _spinButton, _noPrizes;  // one of them is shown
    Ref<Text> _resourceName, _buyPointsMessage;
    std::vector<Ref<Text>> _spinPrices, _playerEventMoney;

    Ref<UIRewardItem> _shownSlot;        // in full, or once the spin is over
    std::shared_ptr<Reward> _wonReward;  // not yet shown
    bool _rouletteSpinning = false;

    ShopViewSettings* _viewSettings = nullptr;
    TablesManager* _tablesManager = nullptr;
    HangarController* _hangar = nullptr;
    RouletteService* _rouletteService = nullptr;
    RewardsManager* _rewardsManager = nullptr;
    AnalyticsService* _analytics = nullptr;
    PlayerProfile* _profile = nullptr;
    UIPopupsManager* _popups = nullptr;
};

}  // namespace Corvane::Falvora::UI
