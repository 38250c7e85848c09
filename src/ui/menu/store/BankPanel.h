#pragma once

#include "presentation/hangar/HangarController.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "ui/framework/widgets/UITabs.h"
#include "ui/menu/store/BankCurrencyTab.h"
#include "ui/menu/store/IBankPanel.h"
#include "ui/menu/store/SpecialOffersTab.h"

namespace Corvane::Falvora::UI {

/// Where the player buys currencies, upgrade points, chests and his special offers, each on a tab of its own.
class BankPanel : public UiPanelBehaviour, public IBankPanel {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<BankPanel>& type);
    void Init(AnalyticsService& analytics, HangarController& hangar, SmoothOrbitCam& cam, IBilling& billing,
              TablesManager& tablesManager);

    // Right after the switch to the bank.
    void MoveToCurrency(ShopCurrency currency) override;
    void MoveToChests() override;
    void OpenBySpecialOffer(const std::shared_ptr<SpecialOffer>& offer);

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void OnInappSuccess(const std::string&) { _buySuccess = true; }

    Ref<UITabs> _tabs;
    Ref<BankGoldTab> _goldTab;
    Ref<BankSoftTab> _softTab;
    std::vector<Ref<SpecialOffersTab>> _offersTabs;  // each is named like its toggle
    bool _buySuccess = false;                        // in this visit

    AnalyticsService* _analytics = nullptr;
    HangarController* _hangar = nullptr;
    SmoothOrbitCam* _camera = nullptr;
    IBilling* _billing = nullptr;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
