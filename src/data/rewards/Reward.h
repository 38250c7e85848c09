#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/json/JsonRecord.h"
#include "data/rewards/RewardType.h"

namespace Corvane::Falvora::Model {

class Cosmetic;
class Weapon;

/// An item with its equipment, as it is offered or won.
struct OfferItem {
    OfferItem() = default;
    explicit OfferItem(int itemKey) : ItemKey(itemKey) {}
    static void Describe(JsonRecord<OfferItem>& json);

    int ItemKey = 0;
    int Count = 0;
    std::vector<int> Upgrades;     // levels by upgrade group
    std::vector<OfferItem> Slots;  // by slot index; an item key of 0 leaves the slot alone
};

/// One thing that the player receives or is offered.
class Reward {
public:
    Reward() = default;
    /// Of currencies and experience, `rewardId` is the amount.
    Reward(Model::RewardType type, int count, int rewardId = 0)
        : RewardType(type), DataValue1(rewardId), DataValue2(count) {}
    explicit Reward(const Weapon& weapon);
    explicit Reward(const Cosmetic& cosmetic);
    static void Describe(JsonRecord<Reward>& json);

    /// How many of it.
    int CountValue() const;
    /// Which one: the key of an item, a chest or a kind of upgrade points.
    int TypeValue() const;
    int ChestTypeValue() const;
    /// Amounts of these kinds add up.
    bool IsCountInValue() const;

    /// Takes over the other's amount, if both are the same thing and it can be added up.
    void MergeReward(const Reward& other);
    bool IsSame(const Reward& other) const;

    Model::RewardType RewardType = Model::RewardType::Soft;
    RewardSource Source = RewardSource::DailyBonus;
    int DataValue1 = 0;  // see CountValue and TypeValue
    int DataValue2 = 0;
    std::optional<OfferItem> ItemData;
    int CompensationAmount = 0;  // in hard currency
};

/// Several lists may hold the same reward: copy it before you merge another into it.
using RewardList = std::vector<std::shared_ptr<Reward>>;

}  // namespace Corvane::Falvora::Model
