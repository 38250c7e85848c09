#include "ui/hangar/upgrades/UpgradePointsPurchasePanel.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"

namespace Corvane::Falvora::UI {

void UpgradePointsPurchasePanel::Describe(Type<UpgradePointsPurchasePanel>& type) {
    using Self = UpgradePointsPurchasePanel;
    type.Fields<&Self::_shopItemReference, &Self::_shopContent, &Self::_upgradePointsSets, &Self::_mainPointsIcon,
                &Self::_smallPointsIcon, &Self::_upgradePointsText>();
    type.Operations<&Self::GoBack>();
}

void UpgradePointsPurchasePanel::Init(IStaticDataAccessor& server, PlayerProfile& profile, ShopViewSettings& settings) {
    _staticServer = &server;
    _profile = &profile;
    _settings = &settings;
    profile.OnUpdated.Subscribe(this, &UpgradePointsPurchasePanel::ShowOwned);  // a pack may be delivered late
}

void UpgradePointsPurchasePanel::Show(bool animated) {
    Base::Show(animated);
    if (_upgradePoints) UpdatePanel();
}

void UpgradePointsPurchasePanel::GoBack() {
    if (Shown()) _stateManager->GoBack();
}

void UpgradePointsPurchasePanel::ShowOwned() {
    if (_upgradePoints)
        _upgradePointsText->SetText(ItemLooks::OwnedPointsText(_profile->UpgradePointsCount(_upgradePoints->Key)));
}

void UpgradePointsPurchasePanel::UpdatePanel() {
    const std::string& name = _upgradePoints->Name;
    _mainPointsIcon->SetSprite(_settings->GetUpgradePointsIcon(name));
    _smallPointsIcon->SetSprite(_settings->GetUpgradePointsCurrencyIcon(name));
    ShowOwned();

    const auto& offers = _staticServer->UpgradePointsOffers();
    auto offer = std::ranges::find(offers, _upgradePoints->Key, &ShopOffer::ItemKey);
    auto cards =
        SceneObjectUtils::SetElementList(int(_upgradePointsSets.size()), _shopContent.Get(), _shopItemReference.Get());
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i]->Initialize(offer == offers.end() ? nullptr : *offer, name, _upgradePointsSets[i]);
}

}  // namespace Corvane::Falvora::UI
