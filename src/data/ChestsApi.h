#pragma once

#include "data/rewards/ChestRecords.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora::Services {

/// The server's lists of chests.
enum class ChestLimitedType { Unlimited = 0, Limited = 1, Upgrade = 2, Daily = 3, Ads = 4, Duel = 5 };

/// Opens the player's chests.
class ChestsApi : public Tracked {
public:
    explicit ChestsApi(VessikAccess& vessik);

    /// `index` is the chest's place in its list.
    void OpenChest(int index, ChestLimitedType limitedType);
    void OpenChestFree(ChestType type);

    /// What was in the chest.
    Event<const std::shared_ptr<Reward>&> OpenChestSuccess;

private:
    void HandleVessikResponse(const std::string& action, const Json& data);

    VessikAccess& _vessik;
};

}  // namespace Corvane::Falvora::Services
