#pragma once

#include "core/ITutorialTriggers.h"
#include "ui/hangar/HangarPanel.h"
#include "ui/hangar/weapons/UIShopEquipmentSlots.h"

namespace Corvane::Falvora::UI {

class BuyButton;

/// Sells the weapons that fit the selected slot, as many of each as the aircraft can carry. A bought one belongs to
/// that aircraft and goes into the slot.
class WeaponShopPanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<WeaponShopPanel>& type);
    void Init(ItemShopManager& itemShop, ITutorialTriggers& tutorialService);

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OpenStorage() { Open(UiPanel::WeaponStorage); }

    // For the tutorial.
    /// By item key; none if it has no card.
    Rect* GetButtonByWeaponId(int weaponId) const;
    Rect* GetConfirmBuyButton() const;
    void SkipNextBuyWeaponDialog();
    void SetScrollRectEnabled(bool isEnabled);
    const std::vector<Ref<UIShopEquipmentSlotItem>>& Items() const { return _slots->Items(); }

    void OnCreate() override;

private:
    struct Place {
        int aircraftId;
        std::string slotId;
    };

    ItemList<Weapon> Goods() const;
    std::shared_ptr<Weapon> Preselect(const ItemList<Weapon>& goods) const;
    void Offer(const std::shared_ptr<Weapon>& weapon);
    void OnWeaponSelected(const std::shared_ptr<Weapon>& weapon);
    void OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchaseData);
    void OnWeaponBought(const std::shared_ptr<ShopPurchaseData>& purchaseData);

    Ref<Button> _storageButton;
    Ref<BuyButton> _buyButton;
    Ref<SceneObject> _equipmentLimitReached;
    Ref<UIShopEquipmentSlots> _slots;
    Ref<ScrollView> _scrollRect;

    ItemShopManager* _itemShop = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
    int _lastSeenKey = 0;  // of the weapon, during a detour
    Place _orderedFor{};   // where the last weapon goes that he has bought here
};

}  // namespace Corvane::Falvora::UI
