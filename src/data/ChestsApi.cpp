#include "data/ChestsApi.h"

#include <algorithm>

#include "core/json/JsonMappingExtension.h"
#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Services {

ChestsApi::ChestsApi(VessikAccess& vessik, DynamicServer& server, AnalyticsService& analytics,
                     TablesManager& tablesManager)
    : _vessik(vessik), _server(server), _analytics(analytics), _tablesManager(tablesManager) {
    _vessik.OnResponse.Subscribe(this, &ChestsApi::HandleVessikResponse);
}

void ChestsApi::OpenChest(int index, ChestLimitedType limitedType, ChestType type) {
    _currentChestType = type;
    const ChestProfileList& chests = _server.CachedPlayer()->Chests.Unlimited;
    const int kind = std::size_t(index) < chests.size() ? chests[std::size_t(index)]->Id : 0;
    const Chest* chest = _tablesManager.ChestsTable().TryGetChest(kind);
    PrizeDraw draw(_server, chest ? chest->Rewards() : ChestRewardList(), [kind](const ProfileUpdatedData& player) {
        return int(std::ranges::count(player.Chests.Unlimited, kind, [](auto& each) { return each->Id; }));
    });
    const auto onOutcome = [this, draw](Outcome outcome) mutable {
        if (outcome == Outcome::Refused || outcome == Outcome::Lost) OpenChestFailed();
        if (const auto prize = draw.FindLost(outcome)) OnOpened(prize);
    };
    _vessik.Send(VessikRequest::Command("UserOpenChest").Parameter("idx", index).Parameter("type", limitedType),
                 {this, onOutcome});
}

void ChestsApi::OpenChestFree(ChestType type) {
    _currentChestType = type;
    _vessik.Send(VessikRequest::Command("UserOpenFreeChest").Parameter("type", type));
}

void ChestsApi::HandleVessikResponse(const std::string& action, const Json& data) {
    if (action != "OpenChest") return;
    auto reward = JsonMappingExtension::Deserialize<std::shared_ptr<Reward>>(data);
    if (reward) OnOpened(reward);
}

void ChestsApi::OnOpened(const std::shared_ptr<Reward>& reward) {
    std::shared_ptr<const BaseStaticData> item;
    if (reward->RewardType == RewardType::Item) item = _tablesManager.GetStaticDataForItem(reward->TypeValue());
    _analytics.OpenChest(_currentChestType, *reward, item.get());
    OpenChestSuccess(reward);
}

}  // namespace Corvane::Falvora::Services
