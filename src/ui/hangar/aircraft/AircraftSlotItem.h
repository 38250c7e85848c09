#pragma once

#include "data/profile/PlayerProfile.h"
#include "services/shop/ItemShopManager.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// The card of one aircraft in a list; in the shop with its price, or with the level that unlocks it.
class AircraftSlotItem : public Component {
public:
    static void Describe(Type<AircraftSlotItem>& type);
    void Init(ShopViewSettings& viewSettings, ItemShopManager& itemShopManager, PlayerProfile& profile);

    /// With `checkEquipped` it marks an aircraft that stands in a kit.
    void Setup(std::shared_ptr<Model::Aircraft> data, bool checkEquipped, bool showPrice);
    const std::shared_ptr<Model::Aircraft>& Aircraft() const { return _aircraft; }
    void SetLocked(bool isLocked);
    void SetEqipped(bool isEquipped) { _itemSelected->SetActive(isEquipped); }
    bool IsEqupped() const { return !_aircraft || _aircraft->EquippedAt() > 0; }
    void OnButtonClick() { OnClicked(*this); }

    Event<AircraftSlotItem&> OnClicked;
    bool IsSelected = false;

    void OnValidate() override;
    void OnFrame() override;

private:
    void ShowOffer(const ShopOffer* offer);

    SpriteRef _legendaryRarity, _premiumRarity;
    Ref<Animator> _animator;
    Ref<Text> _level, _price, _name, _requiredLevel;
    Ref<Image> _currency, _flag, _locked, _icon, _rarity;
    Ref<SceneObject> _priceTag, _itemSelected;
    Ref<SceneObject> _owned;  // in the shop, on what he has already

    std::shared_ptr<Model::Aircraft> _aircraft;
    bool _checkEquipped = false;
    ShopViewSettings* _viewSettings = nullptr;
    ItemShopManager* _itemShopManager = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
