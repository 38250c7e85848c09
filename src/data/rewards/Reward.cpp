#include "data/rewards/Reward.h"

#include <algorithm>
#include <climits>

#include "data/items/Weapon.h"

namespace Corvane::Falvora::Model {

void OfferItem::Describe(JsonRecord<OfferItem>& json) {
    json.Field<&OfferItem::ItemKey>("item_object_key");
    json.Field<&OfferItem::Count>("count");
    json.Field<&OfferItem::Upgrades>("upgrades");
    json.Field<&OfferItem::Slots>("slots").IsOptional();
}

void Reward::Describe(JsonRecord<Reward>& json) {
    json.Field<&Reward::RewardType>("reward_type");
    json.Field<&Reward::Source>("action_type").IsOptional();
    json.Field<&Reward::DataValue1>("value");
    json.Field<&Reward::DataValue2>("count");
    json.Field<&Reward::ItemData>("meta").IsOptional().CanBeNull();
    json.Field<&Reward::CompensationAmount>("compensation_hard").IsOptional();
}

Reward::Reward(const Weapon& weapon) : RewardType(Model::RewardType::Item), ItemData(weapon.Key()) {}
Reward::Reward(const Cosmetic& cosmetic) : RewardType(Model::RewardType::Item), ItemData(cosmetic.Key()) {}

static bool IsRewardCountFirst(RewardType type) {
    switch (type) {
        case RewardType::Soft:
        case RewardType::Hard:
        case RewardType::Experience:
        case RewardType::EventPoints:
            return true;
        default:
            return false;
    }
}

int Reward::CountValue() const {
    if (RewardType == Model::RewardType::Item) return ItemData ? ItemData->Count : 0;
    return IsRewardCountFirst(RewardType) ? DataValue1 : DataValue2;
}

int Reward::TypeValue() const {
    if (RewardType == Model::RewardType::Item) return ItemData ? ItemData->ItemKey : 0;
    return IsRewardCountFirst(RewardType) ? DataValue2 : DataValue1;
}

int Reward::ChestTypeValue() const {
    return RewardType == Model::RewardType::Item ? TypeValue() : DataValue1;
}

bool Reward::IsCountInValue() const {
    return IsRewardCountFirst(RewardType) || RewardType == Model::RewardType::UpgradePoints;
}

void Reward::MergeReward(const Reward& other) {
    if (!IsCountInValue() || other.RewardType != RewardType || other.TypeValue() != TypeValue()) return;
    int& amount = RewardType == Model::RewardType::UpgradePoints ? DataValue2 : DataValue1;
    amount = int(std::clamp<int64_t>(int64_t(amount) + other.CountValue(), INT_MIN, INT_MAX));
}

bool Reward::IsSame(const Reward& other) const {
    bool isSameItem =
        ItemData && other.ItemData ? ItemData->ItemKey == other.ItemData->ItemKey : !ItemData && !other.ItemData;
    return RewardType == other.RewardType && DataValue1 == other.DataValue1 && DataValue2 == other.DataValue2 &&
           isSameItem;
}

}  // namespace Corvane::Falvora::Model
