#pragma once

#include "services/shop/ItemShopManager.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class BuyButton;
class KitsList;
class UIEquipmentListOffer;

/// After a purchase from the hub: the player chooses the kit for his new aircraft, and may buy one more for it.
class SelectSlotPanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<SelectSlotPanel>& type);
    void Init(UIPopupsManager& popups, ItemShopManager& itemShop, TablesManager& tablesManager);

    void Setup(const ShopPurchaseData& data, SpriteRef aircraftSprite);

    /// It closes by itself when the server has answered.
    void OnSelectButtonClick();
    /// Without a choice the kit that was selected before stays so, as it does if he goes back.
    void Close();
    void CloseKitPopup() { _buySlotPopup->SetActive(false); }

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnStart() override;
    void OnFrame() override;

private:
    void ShowArmament();
    void OnKitSelected(const std::shared_ptr<Kit>& kit);
    void OpenKitPurchase();
    void OnKitPurchase(const std::shared_ptr<ShopPurchaseData>&);
    void Request(const Kit& kit, int aircraftId);
    void OnUserItemsUpdated(const std::vector<std::shared_ptr<RawProfileItemData>>&);
    void OnRequestsFailed() { _processingSlotChangeOperations = 0; }
    void OnProfileUpdated();

    Ref<SceneObject> _buySlotPopup;
    Ref<BuyButton> _buySlotButton;
    Ref<KitsList> _kitsList;
    Ref<Image> _icon;
    Ref<UIEquipmentListOffer> _armament;  // the weapons that came with it

    std::shared_ptr<Kit> _selectedKit;  // when it closes
    int _selectedAircraftId = 0;
    int _processingSlotChangeOperations = 0;
    UIPopupsManager* _popups = nullptr;
    ItemShopManager* _itemShop = nullptr;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
