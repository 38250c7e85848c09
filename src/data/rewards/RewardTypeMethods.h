#pragma once

#include "data/rewards/ChestRecords.h"
#include "data/shop/InAppOffer.h"
#include "data/tables/TablesManager.h"
#include "engine/scene/Template.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora {

inline namespace UI {
class ShopViewSettings;
}

namespace Model {

/// How large the preview of something on offer is.
enum class OfferItemType { Aircraft = 0, Weapon = 1, Default = 2 };

/// How rewards are called and shown. Where an id is wanted, it is the reward's `TypeValue`. A key that the tables don't
/// know is logged; such a reward has the plain name of its kind, the hint of all others, and neither picture nor model.
namespace RewardTypeMethods {

// None, and an error in the log, if nobody knows the key.
const Chest* FindChest(int key, const TablesManager& tables);
std::shared_ptr<const UpgradePoints> FindUpgradePoints(int key, const TablesManager& tables);

std::string GetLocalizedName(RewardType type, int rewardId, const TablesManager& tables);
std::string GetHintTitle(const Reward& reward, const TablesManager& tables);
std::string GetHintText(const Reward& reward, const TablesManager& tables);
/// Tells the chance, too.
std::string GetHintText(const ChestReward& reward, const TablesManager& tables);
Rarity GetRarity(RewardType type, int rewardId, const TablesManager& tables);
Color GetRewardColor(RewardType type);
OfferItemType GetItemType(const Reward& reward, const TablesManager& tables);
bool HasDoll(const Reward& reward, const TablesManager& tables);

/// A picture in one of the lists of the shop's view settings.
struct IconName {
    enum class List { None, Shop, SpecialOffers, Chests, Cosmetics, UpgradePoints };

    SpriteRef Find(const ShopViewSettings& settings) const;

    List list = List::None;
    std::string name;
    std::string offerName = {};
};

IconName GetIconName(RewardType type, int rewardId, const TablesManager& tables);
/// For special offers.
IconName GetSpecialIconName(RewardType type, int rewardId, const TablesManager& tables);
IconName GetSpecialIconName(RewardType type, int rewardId, const TablesManager& tables, const InAppOffer& offer);

SpriteRef GetIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables);
SpriteRef GetSpecialIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables);
SpriteRef GetSpecialIcon(RewardType type, int rewardId, const ShopViewSettings& settings, const TablesManager& tables,
                         const InAppOffer& offer);

using DollCallback = Callback<const std::shared_ptr<Template>&>;

/// The item whose model stands for the reward; none if it has none, which is logged.
std::shared_ptr<ItemModel> GetDollItem(const Reward& reward, const TablesManager& tables);
std::shared_ptr<Template> LoadUpgradePointsDoll(const Reward& reward, const TablesManager& tables);

/// Calls back with the reward's visual model once it is loaded. `dolls` is the DollsManager.
template <class Dolls>
void GetDoll(const Reward& reward, Dolls& dolls, const TablesManager& tables, DollCallback callback) {
    switch (reward.RewardType) {
        case RewardType::Soft:
        case RewardType::Hard:
            return dolls.LoadDoll(int(reward.RewardType), callback);
        case RewardType::Chest:
            if (auto* chest = FindChest(reward.ItemData ? reward.ItemData->ItemKey : reward.TypeValue(), tables)) {
                dolls.LoadDoll(*chest, callback);
            }
            return;
        case RewardType::UpgradePoints:
            return callback(LoadUpgradePointsDoll(reward, tables));
        default:
            break;
    }
    auto item = GetDollItem(reward, tables);
    if (auto weapon = std::dynamic_pointer_cast<Weapon>(item)) dolls.LoadDoll(*weapon, callback);
    if (auto aircraft = std::dynamic_pointer_cast<Aircraft>(item)) dolls.LoadDoll(*aircraft, callback);
}

}  // namespace RewardTypeMethods
}  // namespace Model
}  // namespace Corvane::Falvora
