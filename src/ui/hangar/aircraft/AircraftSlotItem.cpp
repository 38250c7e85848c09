#include "ui/hangar/aircraft/AircraftSlotItem.h"

#include "data/DisplayTexts.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"

namespace Corvane::Falvora::UI {

static const NameId AnimationId("Selected");

void AircraftSlotItem::Describe(Type<AircraftSlotItem>& type) {
    using Self = AircraftSlotItem;
    type.Fields<&Self::_legendaryRarity, &Self::_premiumRarity, &Self::_animator, &Self::_level, &Self::_price,
                &Self::_priceTag, &Self::_name, &Self::_requiredLevel, &Self::_currency, &Self::_flag, &Self::_locked,
                &Self::_icon, &Self::_rarity, &Self::_itemSelected, &Self::_owned>();
    type.Operations<&Self::OnButtonClick>();
}

void AircraftSlotItem::Init(ShopViewSettings& viewSettings, ItemShopManager& itemShopManager, PlayerProfile& profile) {
    _viewSettings = &viewSettings;
    _itemShopManager = &itemShopManager;
    _profile = &profile;
}

void AircraftSlotItem::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
}

void AircraftSlotItem::Setup(std::shared_ptr<Model::Aircraft> data, bool checkEquipped, bool showPrice) {
    _aircraft = std::move(data);
    _checkEquipped = checkEquipped;
    Object().SetName(_aircraft->ResourcesName());
    _level->SetText(Utility::GetUpgradeLevelString(*_aircraft));
    _icon->SetSprite(_viewSettings->GetShopIcon(_aircraft->ResourcesName()));
    _flag->SetSprite(_viewSettings->GetFlag(EnumToText(_aircraft->Flag())));
    _name->SetText(_aircraft->Name());
    ItemLooks::ShowRarity(*_rarity, _aircraft->Rarity(), _premiumRarity, _legendaryRarity);
    SetEqipped(checkEquipped && IsEqupped());

    auto merchandise = showPrice ? _itemShopManager->GetMerchandise<Model::Aircraft>(_aircraft->Key()) : std::nullopt;
    ShowOffer(merchandise ? merchandise->Offer.get() : nullptr);
}

void AircraftSlotItem::ShowOffer(const ShopOffer* offer) {
    bool isLocked = offer && offer->RequiredLevel > _profile->Level();
    SetLocked(isLocked);
    _priceTag->SetActive(offer && !isLocked);
    _owned->SetActive(offer && _profile->HasAircraft(_aircraft->Key()));
    if (!offer) return;
    ItemLooks::ShowCurrency(*_currency, offer->Currency, *_viewSettings);
    _price->SetText(ShopCurrencyMethods::ToCurrencyString(offer->Price));
    if (isLocked) _requiredLevel->SetText(ItemLooks::RequiredLevelText(offer->RequiredLevel));
}

void AircraftSlotItem::SetLocked(bool isLocked) {
    _locked->Object().SetActive(isLocked);
}

void AircraftSlotItem::OnFrame() {
    _animator->SetBool(AnimationId, IsSelected);
    if (_checkEquipped) SetEqipped(IsEqupped());
}

}  // namespace Corvane::Falvora::UI
