#pragma once

#include "data/rewards/ChestGroup.h"
#include "data/rewards/PrizeDraw.h"
#include "data/tables/TablesManager.h"
#include "net/VessikAccess.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// Opens the player's chests.
class ChestsApi : public Tracked {
public:
    ChestsApi(VessikAccess& vessik, DynamicServer& server, AnalyticsService& analytics, TablesManager& tablesManager);

    /// `index` is the chest's place in its list.
    void OpenChest(int index, ChestLimitedType limitedType, ChestType type);
    void OpenChestFree(ChestType type);

    /// What was in the chest.
    Event<const std::shared_ptr<Reward>&> OpenChestSuccess;
    /// None opens: the server has refused it, or its answer is lost. The next profile may then bring what was in it.
    Event<> OpenChestFailed;

private:
    void HandleVessikResponse(const std::string& action, const Json& data);
    void OnOpened(const std::shared_ptr<Reward>& reward);

    VessikAccess& _vessik;
    DynamicServer& _server;
    AnalyticsService& _analytics;
    TablesManager& _tablesManager;
    ChestType _currentChestType = ChestType::Daily;  // of the one that was opened last
};

}  // namespace Corvane::Falvora::Services
