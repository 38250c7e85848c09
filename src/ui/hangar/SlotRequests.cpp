#include "ui/hangar/SlotRequests.h"

#include "data/items/RawProfileItemData.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::UI {

static constexpr float LongestWait = 10;  // seconds

SlotRequests::SlotRequests(IProfileManager& server, VessikAccess& channel, PlayerProfile& profile)
    : _server(server), _channel(channel), _profile(profile) {
    server.OnUserItemsUpdated.Subscribe(this, &SlotRequests::OnItemsUpdated);
    channel.OnError.Subscribe(this, &SlotRequests::OnError);
}

void SlotRequests::Send(int parentId, int slotIndex, int childId) {
    if (!IsInDoubt()) return Ask(parentId, slotIndex, childId);
    // Once more, the same request would undo what the first has done. Only an empty slot is sure to be filled.
    Ask(parentId, slotIndex, 0);
    if (childId != 0 && !IsIn(parentId, slotIndex, childId)) Ask(parentId, slotIndex, childId);
}

void SlotRequests::Ask(int parentId, int slotIndex, int childId) {
    _pending.push_back({parentId, slotIndex, childId, Time::UnscaledNow()});
    _server.SetSlotContent(parentId, slotIndex, childId);
}

void SlotRequests::Fit(const ItemModel& parent, int slotIndex, int childId) {
    const DynamicItemData& state = *parent.DynamicData();
    const Request* pending = FindPending(parent.Id(), slotIndex);
    int coming = pending ? pending->childId : state.SlotContent(state.SlotIds.At(slotIndex));
    if (coming != childId) Send(parent.Id(), slotIndex, childId);
}

const SlotRequests::Request* SlotRequests::FindPending(int parentId, int slotIndex) const {
    auto latest = std::find_if(_pending.rbegin(), _pending.rend(), [&](const Request& request) {
        return request.parentId == parentId && request.slotIndex == slotIndex && !IsOverdue(request);
    });
    return latest == _pending.rend() ? nullptr : &*latest;
}

bool SlotRequests::IsOverdue(const Request& request) {
    return Time::UnscaledNow() - request.sentAt > LongestWait;
}

bool SlotRequests::IsInDoubt() const {
    return _channel.State() != VessikConnectionState::Authorized || std::ranges::any_of(_pending, IsOverdue);
}

bool SlotRequests::IsIn(int parentId, int slotIndex, int childId) const {
    const auto parent = std::ranges::find(_profile.Items(), parentId, [](auto& item) { return item->Id; });
    return parent != _profile.Items().end() && slotIndex < int((*parent)->Slots.size()) &&
           (*parent)->Slots[std::size_t(slotIndex)] == childId;
}

/// An answer names the item whose slot has changed.
void SlotRequests::OnItemsUpdated(const std::vector<std::shared_ptr<RawProfileItemData>>& items) {
    auto answered = std::ranges::find_if(_pending, [&](const Request& request) {
        return std::ranges::any_of(items, [&](auto& item) { return item->Id == request.parentId; });
    });
    if (answered != _pending.end()) _pending.erase(answered);
}

void SlotRequests::OnError(VessikError, const std::string&) {
    if (_pending.empty()) return;
    _pending.clear();
    OnFailed();
}

}  // namespace Corvane::Falvora::UI
