/*
 * Sorts a copy of the prizes by whether they are aircraft and lays them on the tiles in order;
 * prizes beyond the last tile are not shown.
 */
#include "ui/menu/rewards/EventRewards.h"

#include <algorithm>

#include "data/rewards/RewardTypeMethods.h"

namespace Corvane::Falvora::UI {

void EventRewards::Fill(std::span<const Ref<UIRewardItem>> tiles, ChestRewardList rewards, Order order,
                        ShopViewSettings& viewSettings, TablesManager& tables) {
    auto isAircraft = [&](const std::shared_ptr<ChestReward>& reward) {
        return RewardTypeMethods::GetItemType(*reward, tables) == OfferItemType::Aircraft;
    };
    // For AircraftLast the others match, false == false, and go first: aircraft A, coins, aircraft
    // B becomes coins, A, B.
    std::ranges::stable_partition(rewards,
                                  [&](auto& reward) { return isAircraft(reward) == (order == Order::AircraftFirst); });
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->Object().SetActive(i < rewards.size());
        if (i >= rewards.size()) continue;
        tiles[i]->Initialize(rewards[i], viewSettings, tables);
        if (!isAircraft(rewards[i])) continue;
        auto aircraft = tables.GetStaticDataForItem(rewards[i]->TypeValue());
        // Follows the general set-up, since only the picture differs.
        tiles[i]->Initialize(rewards[i], viewSettings.GetShopIcon("event_" + aircraft->PrefabName));
    }
}

}  // namespace Corvane::Falvora::UI
