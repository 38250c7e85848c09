#include "data/ChestsApi.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora::Services {

ChestsApi::ChestsApi(VessikAccess& vessik) : _vessik(vessik) {
    _vessik.OnResponse.Subscribe(this, &ChestsApi::HandleVessikResponse);
}

void ChestsApi::OpenChest(int index, ChestLimitedType limitedType) {
    _vessik.Send(VessikRequest::Command("UserOpenChest").Parameter("idx", index).Parameter("type", limitedType));
}

void ChestsApi::OpenChestFree(ChestType type) {
    _vessik.Send(VessikRequest::Command("UserOpenFreeChest").Parameter("type", type));
}

void ChestsApi::HandleVessikResponse(const std::string& action, const Json& data) {
    if (action != "OpenChest") return;
    auto reward = JsonMappingExtension::Deserialize<std::shared_ptr<Reward>>(data);
    if (reward) OpenChestSuccess(reward);
}

}  // namespace Corvane::Falvora::Services
