#include "ui/hangar/weapons/UIShopEquipmentSlotItem.h"

#include "data/DisplayTexts.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"

namespace Corvane::Falvora::UI {

static const NameId SelectedAnimationKey("Selected");
static constexpr Color MaxedOutColor{0.3f, 0.3f, 0.3f, 1};

void UIShopEquipmentSlotItem::Describe(Type<UIShopEquipmentSlotItem>& type) {
    using Self = UIShopEquipmentSlotItem;
    type.Fields<&Self::_legendaryRarity, &Self::_premiumRarity, &Self::_animator, &Self::_icon, &Self::_locked,
                &Self::_background, &Self::_typeImage, &Self::_flag, &Self::_currency, &Self::_freeEquipment,
                &Self::_requiredLevel, &Self::_price, &Self::_priceTag, &Self::_name, &Self::_upgradeLevel,
                &Self::_empty, &Self::_levelContainer, &Self::_selected>();
    type.Operations<&Self::OnButtonClick>();
}

void UIShopEquipmentSlotItem::Setup(std::shared_ptr<Model::Weapon> weapon, bool locked, bool showPrice, bool current,
                                    const ShopOffer* offer, const ShopViewSettings& viewSettings) {
    Weapon = std::move(weapon);
    bool hasWeapon = Weapon != nullptr;
    _empty->SetActive(!hasWeapon);
    for (auto& image : {_icon, _typeImage, _flag}) image->Object().SetActive(hasWeapon);
    _name->Object().SetActive(hasWeapon);
    _levelContainer->SetActive(hasWeapon && !showPrice);
    _selected->SetActive(current);
    _background->Object().SetActive(false);
    if (_freeEquipment) _freeEquipment->Object().SetActive(hasWeapon && Weapon->IsFreeForEquip());
    if (hasWeapon) ShowWeapon(viewSettings);

    SetLocked(locked);
    _priceTag->SetActive(offer && showPrice && !locked);
    if (!offer) return;
    if (locked) _requiredLevel->SetText(ItemLooks::RequiredLevelText(offer->RequiredLevel));
    _price->SetText(ShopCurrencyMethods::ToCurrencyString(offer->Price));
    ItemLooks::ShowCurrency(*_currency, offer->Currency, viewSettings);
}

void UIShopEquipmentSlotItem::ShowWeapon(const ShopViewSettings& viewSettings) {
    Object().SetName(Weapon->ResourcesName());
    _icon->SetSprite(viewSettings.GetShopIcon(Weapon->ResourcesName()));
    ItemLooks::ShowRarity(*_background, Weapon->Rarity(), _premiumRarity, _legendaryRarity);
    _background->SetColor(viewSettings.GetRarityColor(Weapon->Rarity()));
    _typeImage->SetSprite(viewSettings.GetShopWeaponIcon(Weapon->Type()));
    _name->SetText(Weapon->Name());
    _flag->SetSprite(viewSettings.GetFlag(EnumToText(Weapon->Flag())));
    _upgradeLevel->SetText(Utility::GetUpgradeLevelString(*Weapon));
}

void UIShopEquipmentSlotItem::SetSelected(bool value) {
    IsSelected = value;
    _animator->SetBool(SelectedAnimationKey, value);
}

void UIShopEquipmentSlotItem::SetLocked(bool locked) {
    _locked->Object().SetActive(locked);
}

void UIShopEquipmentSlotItem::SetMaxedOut(bool maxedOut) {
    _icon->SetColor(maxedOut ? MaxedOutColor : Color());
}

}  // namespace Corvane::Falvora::UI
