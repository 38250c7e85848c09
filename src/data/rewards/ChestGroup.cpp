#include "data/rewards/ChestGroup.h"

#include <algorithm>

#include "data/profile/PlayerProfile.h"

namespace Corvane::Falvora::Model {

void ChestGroup::Describe(JsonRecord<ChestGroup>& json) {
    json.Field<&ChestGroup::Unlimited>("unlimited");
    json.Field<&ChestGroup::Limited>("limited");
    json.Field<&ChestGroup::Upgrade>("enchantment");
    json.Field<&ChestGroup::Duel>("duel");
}

static std::shared_ptr<ChestProfile> FindReadyChest(const ChestProfileList& list) {
    auto chest = std::ranges::find_if(list, [](auto& held) { return held->IsReady(); });
    return chest == list.end() ? nullptr : *chest;
}

int ChestGroup::CountNotOpenned() const {
    if (_closedChestsCount < 0) {
        _closedChestsCount = int(Unlimited.size());
        for (auto* list : {&Limited, &Upgrade, &Duel}) _closedChestsCount += FindReadyChest(*list) != nullptr;
    }
    return _closedChestsCount;
}

std::shared_ptr<ChestProfile> ChestGroup::FirstNotOpenned() const {
    if (!Unlimited.empty()) return Unlimited.front();
    for (auto* list : {&Limited, &Upgrade, &Duel}) {
        if (auto chest = FindReadyChest(*list)) return chest;
    }
    return nullptr;
}

int ChestGroup::Count(const ChestProfile& chest, ChestType type) const {
    if (type == ChestType::Daily || type == ChestType::Ads) return 0;
    std::ptrdiff_t count = 0;
    for (auto* list : {&Unlimited, &Limited, &Upgrade, &Duel}) {
        count += std::ranges::count(*list, chest.Id, [](auto& held) { return held->Id; });
    }
    return int(count);
}

std::shared_ptr<ChestProfile> ChestGroup::GetFirstChest(const ChestTemplate& chest, const PlayerProfile& player) const {
    if (chest.Type == ChestType::Daily)
        return std::make_shared<ChestProfile>(ChestProfile{chest.Key, chest.OpenCountMax, player.FreeChestTime()});
    return Find(chest.Key).chest;
}

int ChestGroup::IndexOf(const ChestProfile& chest, ChestType type) const {
    if (type == ChestType::Daily) return -1;
    if (type == ChestType::Ads) return -2;
    Place place = Find(chest.Id);
    if (!place.chest) throw InvalidOperationError("No chest id found " + std::to_string(chest.Id));
    return place.index;
}

ChestLimitedType ChestGroup::GetLimitType(const ChestProfile& chest, ChestType type) const {
    if (type == ChestType::Daily) return ChestLimitedType::Daily;
    if (type == ChestType::Ads) return ChestLimitedType::Ads;
    Place place = Find(chest.Id);
    if (!place.chest) throw InvalidOperationError("No limit type found for chest id + " + std::to_string(chest.Id));
    return place.limitType;
}

ChestGroup::Place ChestGroup::Find(int id) const {
    const std::pair<ChestLimitedType, const ChestProfileList*> lists[] = {{ChestLimitedType::Limited, &Limited},
                                                                          {ChestLimitedType::Unlimited, &Unlimited},
                                                                          {ChestLimitedType::Upgrade, &Upgrade},
                                                                          {ChestLimitedType::Duel, &Duel}};
    for (auto& [limitType, list] : lists) {
        for (size_t i = 0; i < list->size(); i++) {
            if ((*list)[i]->Id == id) return {(*list)[i], limitType, int(i)};
        }
    }
    return {};
}

}  // namespace Corvane::Falvora::Model
