#pragma once

#include "data/tables/ShopOfferTable.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class BuyButton;
class PlaneSkinList;
class UIVisualCustomizeTypeSelector;

/// Dresses the aircraft in the hangar. What is only tried on comes off when the panel closes; what is bought stays on.
class VisualCustomizePanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<VisualCustomizePanel>& type);
    void Init(AnalyticsService& analytics, CosmeticsTable& cosmeticsTable, ShopOfferTable& offerTable);

    void Show(bool animated) override;
    void Hide(bool animated) override;

    void OnValidate() override;
    void OnFrame() override;

private:
    void UpdateContent();
    void CheckChoice();
    void ShowCosmetic(const std::shared_ptr<Cosmetic>& cosmetic);
    void OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item);

    Ref<Text> _selectedItemName, _selectedItemDesc;
    Ref<PlaneSkinList> _skinList;
    Ref<SceneObject> _noChoiceNotice;  // in its place, for the other kinds
    Ref<BuyButton> _buyButton;
    std::vector<Ref<UIVisualCustomizeTypeSelector>> _itemList;

    std::shared_ptr<ShopPurchaseData> _lastPurchase;  // that is being put on
    std::shared_ptr<Cosmetic> _lastTried;             // before a detour
    std::string _previouslySelectedSlot;
    AnalyticsService* _analytics = nullptr;
    CosmeticsTable* _cosmeticsTable = nullptr;
    ShopOfferTable* _offerTable = nullptr;
};

}  // namespace Corvane::Falvora::UI
