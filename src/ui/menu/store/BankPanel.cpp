#include "ui/menu/store/BankPanel.h"

#include <algorithm>

#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::UI {

static constexpr int GoldTab = 0, SoftTab = 1, ChestsTab = 3;

void BankPanel::Describe(Type<BankPanel>& type) {
    using Self = BankPanel;
    type.Fields<&Self::_tabs, &Self::_goldTab, &Self::_softTab, &Self::_offersTabs>();
}

void BankPanel::Init(AnalyticsService& analytics, HangarController& hangar, SmoothOrbitCam& cam, IBilling& billing,
                     TablesManager& tablesManager) {
    _analytics = &analytics;
    _hangar = &hangar;
    _camera = &cam;
    _billing = &billing;
    _tablesManager = &tablesManager;
    billing.OnInappSuccess.Subscribe(this, &BankPanel::OnInappSuccess);
}

void BankPanel::Show(bool animated) {
    Base::Show(animated);
    _buySuccess = false;
    _camera->SetTarget(_hangar->DefaultCameraLookPoint());
    _goldTab->Load();
    _softTab->Load();
}

void BankPanel::Hide(bool animated) {
    bool wasVisited = Shown();
    Base::Hide(animated);
    if (wasVisited) _analytics->InappScreenOpened(EnumToText(_stateManager->PreviousState()), _buySuccess);
}

void BankPanel::MoveToCurrency(ShopCurrency currency) {
    if (currency == ShopCurrency::Hard) _tabs->OpenTab(GoldTab);
    if (currency == ShopCurrency::Soft) _tabs->OpenTab(SoftTab);
}

void BankPanel::MoveToChests() {
    _tabs->OpenTab(ChestsTab);
}

void BankPanel::OpenBySpecialOffer(const std::shared_ptr<SpecialOffer>& offer) {
    OfferType type = OffersFilterMethods::GetOfferType(*offer, *_tablesManager, *_billing);
    auto tab = std::ranges::find_if(_offersTabs, [type](auto& each) { return each->TabType == type; });
    if (tab == _offersTabs.end()) return;
    (*tab)->FillOffer(offer);
    _tabs->OpenTabByName((*tab)->Object().Name());
}

}  // namespace Corvane::Falvora::UI
