#pragma once

#include "data/items/Weapon.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// The card of one weapon in the shop or in the storage. The card for an empty slot has none.
class UIShopEquipmentSlotItem : public Component {
public:
    static void Describe(Type<UIShopEquipmentSlotItem>& type);

    /// Without an offer it shows no price. `current`: the weapon sits in the selected slot.
    void Setup(std::shared_ptr<Model::Weapon> weapon, bool locked, bool showPrice, bool current, const ShopOffer* offer,
               const ShopViewSettings& viewSettings);
    void SetSelected(bool value);
    void SetLocked(bool locked);
    /// The aircraft has as many of it as it can carry.
    void SetMaxedOut(bool maxedOut);
    void OnButtonClick() { OnClicked(*this); }

    Event<UIShopEquipmentSlotItem&> OnClicked;
    bool IsSelected = false;
    std::shared_ptr<Model::Weapon> Weapon;

private:
    void ShowWeapon(const ShopViewSettings& viewSettings);

    SpriteRef _legendaryRarity, _premiumRarity;
    Ref<Animator> _animator;
    Ref<Image> _icon, _locked, _background, _typeImage, _flag, _currency;
    Ref<Image> _freeEquipment;  // marks one that belongs to no aircraft yet; may be missing
    Ref<Text> _requiredLevel, _price, _name, _upgradeLevel;
    Ref<SceneObject> _priceTag, _empty, _levelContainer, _selected;
};

}  // namespace Corvane::Falvora::UI
