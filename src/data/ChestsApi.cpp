#include "data/ChestsApi.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora::Services {

ChestsApi::ChestsApi(VessikAccess& vessik, AnalyticsService& analytics, TablesManager& tablesManager)
    : _vessik(vessik), _analytics(analytics), _tablesManager(tablesManager) {
    _vessik.OnResponse.Subscribe(this, &ChestsApi::HandleVessikResponse);
}

void ChestsApi::OpenChest(int index, ChestLimitedType limitedType, ChestType type) {
    _currentChestType = type;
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
    std::shared_ptr<const BaseStaticData> item;
    if (reward->RewardType == RewardType::Item) item = _tablesManager.GetStaticDataForItem(reward->TypeValue());
    _analytics.OpenChest(_currentChestType, *reward, item.get());
    OpenChestSuccess(reward);
}

}  // namespace Corvane::Falvora::Services
