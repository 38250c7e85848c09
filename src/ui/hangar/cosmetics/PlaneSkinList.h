#pragma once

#include "data/tables/ShopOfferTable.h"
#include "ui/framework/SkinOrderConfig.h"
#include "ui/hangar/SlotRequests.h"
#include "ui/hangar/cosmetics/PlaneSkinItem.h"

namespace Corvane::Falvora::UI {

/// The skins of the aircraft in the hangar, behind a card for none. A tap puts on one that the player owns, and tries
/// on one that he could buy.
class PlaneSkinList : public UiItemsList<std::shared_ptr<Cosmetic>> {
public:
    using Base = UiItemsList<std::shared_ptr<Cosmetic>>;
    static constexpr CosmeticsType TYPE = CosmeticsType::PlaneSkin;
    static void Describe(Type<PlaneSkinList>& type);
    void Init(PlayerProfile& profile, HangarController& hangar, SlotRequests& slotRequests,
              CosmeticsTable& cosmeticsTable, ShopOfferTable& offerTable, IStaticDataAccessor& staticData,
              AnalyticsService& analytics);

    void Setup();
    void OnItemClicked(Item& item) override;
    /// Some offer sells it, be it a hidden one.
    bool CheckItemOffer(int itemKey) const;

private:
    /// The player's own first, then by rarity and by the authored order.
    ItemList<Cosmetic> OrderedSkins(const Aircraft& aircraft) const;
    void Choose(Aircraft& aircraft, const std::shared_ptr<Cosmetic>& skin, int slotIndex);

    Ref<PlaneSkinItem> _itemReference;
    std::shared_ptr<SkinOrderConfig> _skinOrderConfig;

    PlayerProfile* _profile = nullptr;
    HangarController* _hangar = nullptr;
    SlotRequests* _slotRequests = nullptr;
    CosmeticsTable* _cosmeticsTable = nullptr;
    ShopOfferTable* _offerTable = nullptr;
    IStaticDataAccessor* _staticData = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
