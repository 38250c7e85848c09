#include "data/rewards/RewardTypeMethods.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::Model::RewardTypeMethods {

namespace {

TableId RewardTable(const Reward& reward, const TablesManager& tables) {
    return reward.RewardType == RewardType::Item ? tables.GetTableIdForItem(reward.TypeValue()) : TableId::None;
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
        case RewardType::RewardMultiply:
            return "multiply";
        case RewardType::Chest: {
            const Chest* chest = FindChest(reward.ChestTypeValue(), tables);
            return chest ? chest->Name() : "";
        }
        case RewardType::UpgradePoints: {
            auto points = FindUpgradePoints(reward.TypeValue(), tables);
            return points ? "upgrade_" + points->Name : "";
        }
        default:
            Log::Error("There is no hint for type: " + EnumToText(reward.RewardType));
            return {};
    }
}

IconName NoIcon(RewardType type) {
    Log::Error("There is no icon for type: " + EnumToText(type));
    return {};
}

/// Far from its aircraft a paint says whose it is: "Finch: Jungle".
std::string CosmeticsName(const CosmeticsStaticData& cosmetics, const TablesManager& tables) {
    std::string name = Translate("Cosmetics/" + cosmetics.NameKey);
    auto aircraft = cosmetics.TargetItemKey == 0 ? nullptr : tables.GetStaticDataForItem(cosmetics.TargetItemKey);
    if (!aircraft) return name;
    // The Latin name in front would turn an Arabic line round.
    const std::string start = Localization::Current().IsRightToLeft() ? "\u200F" : "";
    return start + aircraft->Name + ": " + name;
}

IconName CosmeticsIcon(const BaseStaticData& cosmetics) {
    return {IconName::List::Cosmetics, cosmetics.NameKey};
}

}  // namespace

const Chest* FindChest(int key, const TablesManager& tables) {
    const Chest* chest = tables.ChestsTable().TryGetChest(key);
    if (!chest) Log::Error("There is no chest with key " + std::to_string(key));
    return chest;
}

std::shared_ptr<const UpgradePoints> FindUpgradePoints(int key, const TablesManager& tables) {
    auto points = tables.UpgradePointsTable().TryGetPoints(key);
    if (!points) Log::Error("There are no upgrade points with key " + std::to_string(key));
    return points;
}

std::string GetLocalizedName(RewardType type, int rewardId, const TablesManager& tables) {
    switch (type) {
        case RewardType::Chest:
            if (const Chest* chest = FindChest(rewardId, tables)) return chest->LocalizedName();
            break;
        case RewardType::EventPoints:
            return Translate("Hints/EventPointTitle");
        case RewardType::Item: {
            auto item = tables.GetStaticDataForItem(rewardId);
            if (!item) break;
            auto cosmetics = std::dynamic_pointer_cast<const CosmeticsStaticData>(item);
            return cosmetics ? CosmeticsName(*cosmetics, tables) : item->Name;
        }
        default:
            break;
    }
    const bool isKnown = std::ranges::count(EnumValues<RewardType>(), type) > 0;  // a newer server may have others
    return Translate(isKnown ? "Rewards/" + EnumToText(type) : "Hints/_title");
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
            if (!item) return Translate("Hints/_descr");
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

SpriteRef IconName::Find(const ShopViewSettings& settings) const {
    switch (list) {
        case List::None:
            return {};
        case List::Shop:
            return settings.GetShopIcon(name);
        case List::SpecialOffers:
            return settings.GetSpecialShopIcon(offerName, name);
        case List::Chests:
            return settings.GetChestsIcon(name);
        case List::Cosmetics:
            return settings.GetCosmetics(name);
        case List::UpgradePoints:
            return settings.GetUpgradePointsIcon(name);
    }
    return {};
}

IconName GetIconName(RewardType type, int rewardId, const TablesManager& tables) {
    switch (type) {
        case RewardType::Soft:
        case RewardType::Hard:
        case RewardType::Experience:
        case RewardType::EventPoints:
        case RewardType::QuestPoints:
            return {IconName::List::Shop, EnumToText(type)};
        case RewardType::Chest: {
            const Chest* chest = FindChest(rewardId, tables);
            return chest ? IconName{IconName::List::Chests, chest->Name()} : IconName();
        }
        case RewardType::RewardMultiply:
            return {IconName::List::Shop, "duplication"};
        case RewardType::Item: {
            auto item = tables.GetStaticDataForItem(rewardId);
            return item ? IconName{IconName::List::Shop, item->PrefabName} : IconName();
        }
        case RewardType::UpgradePoints: {
            auto points = FindUpgradePoints(rewardId, tables);
            return points ? IconName{IconName::List::UpgradePoints, points->Name} : IconName();
        }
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

SpriteRef GetIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables) {
    return GetIconName(type, rewardId, tables).Find(settings);
}

SpriteRef GetSpecialIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables) {
    return GetSpecialIconName(type, rewardId, tables).Find(settings);
}

SpriteRef GetSpecialIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables,
                         const InAppOffer& offer) {
    return GetSpecialIconName(type, rewardId, tables, offer).Find(settings);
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
    auto points = FindUpgradePoints(reward.TypeValue(), tables);
    if (!points) return nullptr;
    return World::Current().GetAssets().Load<Template>("Dolls/Currency/UpgradePoint" + points->Name);
}

}  // namespace Corvane::Falvora::Model::RewardTypeMethods
