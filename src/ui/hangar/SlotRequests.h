#pragma once

#include <vector>
#include "data/GameServerInterfaces.h"
#include "data/items/ItemModel.h"
#include "data/profile/PlayerProfile.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora::UI {

/// Asks the server to fill or empty the slots of kits and aircraft, and knows what it hasn't answered yet. The server
/// takes out what a request names a second time, so whoever sends one for a tap first looks whether one is on its way.
class SlotRequests : public Tracked {
public:
    static constexpr int AircraftSlotOfKit = 0;

    SlotRequests(IProfileManager& server, VessikAccess& channel, PlayerProfile& profile);

    /// A child of 0, or the one that sits there, empties the slot.
    void Send(int parentId, int slotIndex, int childId);
    /// For what the player has just bought: it goes into the slot, unless it sits there or is on its way there.
    void Fit(const ItemModel& parent, int slotIndex, int childId);
    bool IsPending(int parentId, int slotIndex) const { return FindPending(parentId, slotIndex) != nullptr; }

    /// The server has reported an error while requests were open; none is pending any more.
    Event<> OnFailed;

private:
    struct Request {
        int parentId, slotIndex, childId;
        float sentAt;
    };

    void Ask(int parentId, int slotIndex, int childId);
    /// As far as the player knows.
    bool IsIn(int parentId, int slotIndex, int childId) const;
    void OnItemsUpdated(const std::vector<std::shared_ptr<RawProfileItemData>>& items);
    void OnError(VessikError code, const std::string&);
    /// The latest for that slot, or none.
    const Request* FindPending(int parentId, int slotIndex) const;
    static bool IsOverdue(const Request& request);
    /// Some may be done, though their answers haven't come.
    bool IsInDoubt() const;

    IProfileManager& _server;
    const VessikAccess& _channel;
    const PlayerProfile& _profile;
    std::vector<Request> _pending;  // the oldest first, as they are answered
};

}  // namespace Corvane::Falvora::UI
