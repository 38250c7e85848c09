#include "data/rewards/RewardTypeMethods.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Model::RewardTypeMethods {

namespace {

TableId RewardTable(const Reward& reward, const TablesManager& tables) {
    return reward.RewardType == RewardType::Item ? tables.GetTableIdForItem(reward.TypeValue()) : TableId::None;
}

std::string UpgradePointsName(int key, const TablesManager& tables) {
    return tables.UpgradePointsTable().GetPoints(key)->Name;
}

std::string ChestName(int key, const TablesManager& tables) {
    return tables.ChestsTable().GetChest(key).Name();
}

/// What hints call the kinds that share a pattern.
std::string HintKey(const Reward& reward, const TablesManager& tables) {
    switch (reward.RewardType) {
        case RewardType::Soft:
            return "credit";
        case RewardType::Hard:
            return "gold";
        case RewardType::Experience:
            return "exp";
        case RewardType::Chest:
            return ChestName(reward.ChestTypeValue(), tables);
        case RewardType::UpgradePoints:
            return "upgrade_" + UpgradePointsName(reward.TypeValue(), tables);
        default:
            Log::Error("There is no hint for type: " + EnumToText(reward.RewardType));
            return {};
    }
}

IconName NoIcon(RewardType type) {
    Log::Error("There is no icon for type: " + EnumToText(type));
    return {};
}

IconName CosmeticsIcon(const BaseStaticData& cosmetics) {
    return {IconName::List::Cosmetics, cosmetics.NameKey};
}

}  // namespace

std::string GetLocalizedName(RewardType type, int rewardId, const TablesManager& tables) {
    switch (type) {
        case RewardType::Chest:
            return tables.ChestsTable().GetChest(rewardId).LocalizedName();
        case RewardType::EventPoints:
            return Translate("Hints/EventPointTitle");
        case RewardType::Item: {
            auto item = tables.GetStaticDataForItem(rewardId);
            if (!item) return {};
            bool isCosmetic = tables.GetTableIdForItem(rewardId) == TableId::Cosmetics;
            return isCosmetic ? Translate("Cosmetics/" + item->NameKey) : item->Name;
        }
        default:
            return Translate("Rewards/" + EnumToText(type));
    }
}

std::string GetHintTitle(const Reward& reward, const TablesManager& tables) {
    switch (reward.RewardType) {
        case RewardType::Item:
            return GetLocalizedName(RewardType::Item, reward.TypeValue(), tables);
        case RewardType::EventPoints:
            return Translate("Hints/EventPointTitle");
        case RewardType::QuestPoints:
            return Translate("Hints/QuestPointTitle");
        default:
            return Translate("Hints/" + HintKey(reward, tables) + "_title");
    }
}

std::string GetHintText(const Reward& reward, const TablesManager& tables) {
    switch (reward.RewardType) {
        case RewardType::Item: {
            auto item = tables.GetStaticDataForItem(reward.TypeValue());
            if (!item) return {};
            bool isAircraft = RewardTable(reward, tables) == TableId::Aircrafts;
            return Translate(isAircraft ? "Items/" + item->PrefabName + "LongDesc" : "Hints/" + item->Name + "Desc");
        }
        case RewardType::EventPoints:
            return Translate("Hints/EventPointDescr");
        case RewardType::QuestPoints:
            return Translate("Hints/QuestPointDescr");
        default:
            return Translate("Hints/" + HintKey(reward, tables) + "_descr");
    }
}

std::string GetHintText(const ChestReward& reward, const TablesManager& tables) {
    std::string text = GetHintText(static_cast<const Reward&>(reward), tables);
    if (reward.RewardType == RewardType::EventPoints || reward.RewardType == RewardType::QuestPoints) return text;
    return text + "\n" + FormatText(Translate("Hints/chance_chest_descr"), reward.DropRate);
}

Rarity GetRarity(RewardType type, int rewardId, const TablesManager& tables) {
    if (type == RewardType::Experience) return Rarity::Unique;
    auto item = type == RewardType::Item ? tables.GetStaticDataForItem(rewardId) : nullptr;
    return item ? item->Rarity : Rarity::Standart;
}

Color GetRewardColor(RewardType type) {
    switch (type) {
        case RewardType::Experience:
            return {0, 1, 1, 1};
        case RewardType::Hard:
            return {1, 0.6f, 0, 1};
        default:
            return {1, 1, 1, 1};
    }
}

OfferItemType GetItemType(const Reward& reward, const TablesManager& tables) {
    switch (RewardTable(reward, tables)) {
        case TableId::Aircrafts:
            return OfferItemType::Aircraft;
        case TableId::Weapons:
            return OfferItemType::Weapon;
        default:
            return OfferItemType::Default;
    }
}

bool HasDoll(const Reward& reward, const TablesManager& tables) {
    return GetItemType(reward, tables) != OfferItemType::Default;
}

IconName GetIconName(RewardType type, int rewardId, const TablesManager& tables) {
    switch (type) {
        case RewardType::Soft:
        case RewardType::Hard:
        case RewardType::Experience:
        case RewardType::EventPoints:
        case RewardType::QuestPoints:
            return {IconName::List::Shop, EnumToText(type)};
        case RewardType::Chest:
            return {IconName::List::Chests, ChestName(rewardId, tables)};
        case RewardType::RewardMultiply:
            return {IconName::List::Shop, "duplication"};
        case RewardType::Item: {
            auto item = tables.GetStaticDataForItem(rewardId);
            return item ? IconName{IconName::List::Shop, item->PrefabName} : IconName();
        }
        case RewardType::UpgradePoints:
            return {IconName::List::UpgradePoints, UpgradePointsName(rewardId, tables)};
        default:
            return NoIcon(type);
    }
}

IconName GetSpecialIconName(RewardType type, int rewardId, const TablesManager& tables) {
    switch (type) {
        case RewardType::EventPoints:
            return {IconName::List::Shop, "EventPointsSpecial"};
        case RewardType::QuestPoints:
        case RewardType::RewardMultiply:
            return NoIcon(type);
        case RewardType::Item:
            if (tables.GetTableIdForItem(rewardId) == TableId::Cosmetics) {
                return CosmeticsIcon(*tables.GetStaticDataForItem(rewardId));
            }
            [[fallthrough]];
        default:
            return GetIconName(type, rewardId, tables);
    }
}

IconName GetSpecialIconName(RewardType type, int rewardId, const TablesManager& tables, const InAppOffer& offer) {
    if (type == RewardType::EventPoints) return NoIcon(type);
    IconName icon = GetSpecialIconName(type, rewardId, tables);
    if (type == RewardType::Item && tables.GetTableIdForItem(rewardId) == TableId::Aircrafts) {
        icon.list = IconName::List::SpecialOffers;
        icon.offerName = offer.InappId;
    }
    return icon;
}

std::shared_ptr<ItemModel> GetDollItem(const Reward& reward, const TablesManager& tables) {
    if (reward.RewardType != RewardType::Item) {
        Log::Error("There is no doll for type: " + EnumToText(reward.RewardType));
        return nullptr;
    }
    TableId table = RewardTable(reward, tables);
    if (reward.ItemData && table == TableId::Weapons) return tables.WeaponTable().GetDefaultWeapon(*reward.ItemData);
    if (reward.ItemData && table == TableId::Aircrafts) {
        return tables.AirctaftTable().GetDefaultAircraft(*reward.ItemData);
    }
    Log::Error("Cant load doll for " + EnumToText(table));
    return nullptr;
}

std::shared_ptr<Template> LoadUpgradePointsDoll(const Reward& reward, const TablesManager& tables) {
    std::string name = UpgradePointsName(reward.TypeValue(), tables);
    return World::Current().GetAssets().Load<Template>("Dolls/Currency/UpgradePoint" + name);
}

}  // namespace Corvane::Falvora::Model::RewardTypeMethods
