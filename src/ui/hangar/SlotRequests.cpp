#include "ui/hangar/SlotRequests.h"

#include "data/items/RawProfileItemData.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::UI {

static constexpr float LongestWait = 10;  // seconds

SlotRequests::SlotRequests(IProfileManager& server, IDynamicDataAccessor& errors) : _server(server) {
    server.OnUserItemsUpdated.Subscribe(this, &SlotRequests::OnItemsUpdated);
    errors.OnError.Subscribe(this, &SlotRequests::OnError);
}

void SlotRequests::Send(int parentId, int slotIndex, int childId) {
    std::erase_if(_pending, IsOverdue);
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
