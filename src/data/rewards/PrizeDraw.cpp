#include "data/rewards/PrizeDraw.h"

#include <algorithm>
#include <utility>

#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Services {

PrizeDraw::PrizeDraw(DynamicServer& server) : _known(server.CachedPlayer()) {
    server.OnError.Subscribe(this, &PrizeDraw::OnServerError);
    server.OnUserProfileUpdated.Subscribe(this, &PrizeDraw::OnProfile);
}

void PrizeDraw::Begin(const ChestRewardList& prizes) {
    if (!_isInDoubt) _prizes = prizes;  // otherwise the server isn't asked again before that is settled
}

void PrizeDraw::OnServerError(VessikError code, const std::string&) {
    if (RefusesPurchase(code)) End();
    _isInDoubt = !_prizes.empty() && (_isInDoubt || LosesAnswers(code));
}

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

void PrizeDraw::OnProfile(const std::shared_ptr<ProfileUpdatedData>& player) {
    const auto before = std::exchange(_known, player);
    if (!std::exchange(_isInDoubt, false)) return;
    for (auto& prize : std::exchange(_prizes, {})) {
        const int gain = CountOf(*prize, *player) - CountOf(*prize, *before);
        if (gain == prize->CountValue()) return OnLostPrizeFound(prize);
    }
}

}  // namespace Corvane::Falvora::Services
