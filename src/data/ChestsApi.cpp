#include "data/ChestsApi.h"

#include "core/json/JsonMappingExtension.h"
#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Services {

ChestsApi::ChestsApi(VessikAccess& vessik, DynamicServer& server, AnalyticsService& analytics,
                     TablesManager& tablesManager)
    : _vessik(vessik), _server(server), _analytics(analytics), _tablesManager(tablesManager) {
    _vessik.OnResponse.Subscribe(this, &ChestsApi::HandleVessikResponse);
    _draw.OnLostPrizeFound.Subscribe(this, &ChestsApi::OnOpened);
}

void ChestsApi::OpenChest(int index, ChestLimitedType limitedType, ChestType type) {
    _currentChestType = type;
    const ChestProfileList& chests = _server.CachedPlayer()->Chests.Unlimited;
    const auto place = std::size_t(index);
    const Chest* chest = place < chests.size() ? _tablesManager.ChestsTable().TryGetChest(chests[place]->Id) : nullptr;
    if (chest) _draw.Begin(chest->Rewards());
    _vessik.Send(VessikRequest::Command("UserOpenChest").Parameter("idx", index).Parameter("type", limitedType));
}

void ChestsApi::OpenChestFree(ChestType type) {
    _currentChestType = type;
    _vessik.Send(VessikRequest::Command("UserOpenFreeChest").Parameter("type", type));
}

void ChestsApi::HandleVessikResponse(const std::string& action, const Json& data) {
    if (action != "OpenChest") return;
    auto reward = JsonMappingExtension::Deserialize<std::shared_ptr<Reward>>(data);
    if (!reward) return;
    _draw.End();
    OnOpened(reward);
}

void ChestsApi::OnOpened(const std::shared_ptr<Reward>& reward) {
    std::shared_ptr<const BaseStaticData> item;
    if (reward->RewardType == RewardType::Item) item = _tablesManager.GetStaticDataForItem(reward->TypeValue());
    _analytics.OpenChest(_currentChestType, *reward, item.get());
    OpenChestSuccess(reward);
}

}  // namespace Corvane::Falvora::Services
