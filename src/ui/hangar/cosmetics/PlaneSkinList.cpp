#include "ui/hangar/cosmetics/PlaneSkinList.h"

#include "data/items/ItemSlotIds.h"
#include "data/tables/EquipmentTables.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/hangar/cosmetics/Wardrobe.h"

namespace Corvane::Falvora::UI {

static const std::string SkinSlot(ItemSlotIds::PLANE_SKIN);

void PlaneSkinList::Describe(Type<PlaneSkinList>& type) {
    type.Fields<&PlaneSkinList::_itemReference, &PlaneSkinList::_skinOrderConfig>();
}

void PlaneSkinList::Init(PlayerProfile& profile, HangarController& hangar, SlotRequests& slotRequests,
                         CosmeticsTable& cosmeticsTable, ShopOfferTable& offerTable, IStaticDataAccessor& staticData,
                         AnalyticsService& analytics) {
    _profile = &profile;
    _hangar = &hangar;
    _slotRequests = &slotRequests;
    _cosmeticsTable = &cosmeticsTable;
    _offerTable = &offerTable;
    _staticData = &staticData;
    _analytics = &analytics;
}

void PlaneSkinList::Setup() {
    const auto& aircraft = _hangar->SelectedAircraft;
    if (!aircraft) return;
    Base::Setup(*_itemReference, OrderedSkins(*aircraft));
    auto shown = std::ranges::find(Items, Wardrobe::ShownIn(*aircraft, SkinSlot), &Item::Content);
    if (shown != Items.end()) ScrollToItem(**shown);
}

ItemList<Cosmetic> PlaneSkinList::OrderedSkins(const Aircraft& aircraft) const {
    ItemList<Cosmetic> skins = _profile->Cosmetics();
    for (auto& skin : _cosmeticsTable->GetAllCosmetics(TYPE)) {
        if (skin->TargetItemKey() == aircraft.Key() && !Wardrobe::FindOwned(*_profile, skin->Key()) &&
            CheckItemOffer(skin->Key()))
            skins.push_back(skin);
    }
    std::erase_if(skins, [&](auto& skin) { return skin->TargetItemKey() != aircraft.Key(); });
    std::ranges::stable_sort(skins, {}, [&](auto& skin) {
        return std::tuple(!Wardrobe::FindOwned(*_profile, skin->Key()), skin->Rarity(),
                          _skinOrderConfig->GetSkinOrder(skin->GetSkinId(aircraft)));
    });
    skins.insert(skins.begin(), nullptr);
    return skins;
}

bool PlaneSkinList::CheckItemOffer(int itemKey) const {
    return std::ranges::any_of(_staticData->ItemShopOffers(), [&](auto& offer) {
        const auto* content = _offerTable->OfferDataPerKey.Find(offer->ItemKey);
        return content && (*content)->ItemKey == itemKey;
    });
}

void PlaneSkinList::OnItemClicked(Item& item) {
    const auto& aircraft = _hangar->SelectedAircraft;
    const int* slotIndex = aircraft ? aircraft->SlotIndexes().Find(SkinSlot) : nullptr;
    if (!slotIndex || _slotRequests->IsPending(aircraft->Id(), *slotIndex)) return;
    Base::OnItemClicked(item);
    Choose(*aircraft, item.Content, *slotIndex);
}

void PlaneSkinList::Choose(Aircraft& aircraft, const std::shared_ptr<Cosmetic>& skin, int slotIndex) {
    if (auto owned = skin ? Wardrobe::FindOwned(*_profile, skin->Key()) : nullptr) {
        if (owned->EquippedAt() == aircraft.Id()) return aircraft.RestoreOriginalWeapons();
        _analytics->EquipSkin(owned->Name(), aircraft.Name());
        return _slotRequests->Send(aircraft.Id(), slotIndex, owned->Id());
    }
    auto worn = aircraft.GetCosmetic(SkinSlot);  // whatever he has tried on since
    if (skin || !worn) return aircraft.SetTemporaryCosmetic(skin, SkinSlot);
    _analytics->EquipSkin("none", aircraft.Name());
    _slotRequests->Send(aircraft.Id(), slotIndex, worn->Id());
}

}  // namespace Corvane::Falvora::UI
