#pragma once

#include "core/settings/CoreSettings.h"
#include "data/shop/ShopPurchaseData.h"
#include "data/tables/TablesManager.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class UIShopEquipmentSlots;

/// The player's weapons for the selected slot. The chosen one hangs on the aircraft at once, and stays there if he
/// equips it. One that belongs to no aircraft then belongs to this one for good.
class WeaponStoragePanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<WeaponStoragePanel>& type);
    void Init(TablesManager& tablesManager, CoreSettings& coreSettings, UIPopupsManager& popups);

    void Show(bool animated) override;
    void Hide(bool animated) override;

    void OpenShop() { Open(UiPanel::WeaponShop); }
    void OpenUpgrade() { Open(UiPanel::WeaponUpgrade); }
    void CommitEquipping();
    /// It will open with that weapon chosen.
    void OnShopPurchase(const ShopPurchaseData& purchaseData) { _lastShopPurchase = purchaseData.ItemId; }

private:
    void WarnOfChangedStorage();
    /// If he can't choose that weapon, it is the one that hangs there. 0 is none.
    void SetupStore(int chosenId = -1);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item);
    void OnRequestsFailed() { SetupStore(); }
    void OnProfileUpdated();
    void OnWeaponSelected(const std::shared_ptr<Weapon>& newWeapon);
    /// None while a request for the slot is on its way.
    std::optional<int> ReadySlotIndex() const;
    void EquipFinally(const std::shared_ptr<Weapon>& weapon);

    Ref<UIShopEquipmentSlots> _slots;
    Ref<SceneObject> _upgradeButton, _equipButton;

    int _lastShopPurchase = -1;
    std::shared_ptr<Weapon> _originalWeapon;  // that the server has in the slot, or has been asked to put there
    TablesManager* _tablesManager = nullptr;
    CoreSettings* _coreSettings = nullptr;
    UIPopupsManager* _popups = nullptr;
};

}  // namespace Corvane::Falvora::UI
