#pragma once

#include "data/rewards/ChestGroup.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora::Services {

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
