#pragma once

#include "data/rewards/ChestGroup.h"
#include "data/tables/TablesManager.h"
#include "net/VessikAccess.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// Opens the player's chests.
class ChestsApi : public Tracked {
public:
    ChestsApi(VessikAccess& vessik, AnalyticsService& analytics, TablesManager& tablesManager);

    /// `index` is the chest's place in its list.
    void OpenChest(int index, ChestLimitedType limitedType, ChestType type);
    void OpenChestFree(ChestType type);

    /// What was in the chest.
    Event<const std::shared_ptr<Reward>&> OpenChestSuccess;

private:
    void HandleVessikResponse(const std::string& action, const Json& data);

    VessikAccess& _vessik;
    AnalyticsService& _analytics;
    TablesManager& _tablesManager;
    ChestType _currentChestType = ChestType::Daily;  // of the one that was opened last
};

}  // namespace Corvane::Falvora::Services
