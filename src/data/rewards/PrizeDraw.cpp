#include "data/rewards/PrizeDraw.h"

#include <algorithm>
#include <utility>

#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Services {

static int CountOf(const Reward& prize, const ProfileUpdatedData& player) {
    const auto count = [kind = prize.TypeValue()](auto& things, auto key) {
        return int(std::ranges::count(things, kind, [&](auto& thing) { return (*thing).*key; }));
    };
    switch (prize.RewardType) {
        case RewardType::Soft:
            return player.Soft;
        case RewardType::Hard:
            return player.Hard;
        case RewardType::UpgradePoints: {
            auto found = std::ranges::find(player.UpgradePoints, prize.TypeValue(), &UpgradePointsCounter::GroupID);
            return found == player.UpgradePoints.end() ? 0 : found->Count;
        }
        case RewardType::Chest:
            return count(player.Chests.Unlimited, &ChestProfile::Id);
        case RewardType::Item:
            return count(player.Items, &RawProfileItemData::Key);
        default:
            return 0;
    }
}

std::shared_ptr<Reward> PrizeDraw::FindLost(Outcome outcome) {
    if (outcome == Outcome::Lost) _before = _server.CachedPlayer();
    if (outcome != Outcome::InProfile) return nullptr;
    const ProfileUpdatedData& now = *_server.CachedPlayer();
    if (_purse(now) >= _purse(*_before)) return nullptr;  // the server has never heard of it
    const auto won = std::ranges::find_if(_prizes, [&](const auto& prize) {
        return CountOf(*prize, now) - CountOf(*prize, *_before) == prize->CountValue();
    });
    return won == _prizes.end() ? nullptr : *won;
}

}  // namespace Corvane::Falvora::Services
