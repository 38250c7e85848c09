#include "services/news/NotificationBoardService.h"

#include "core/UiPanel.h"

#include <algorithm>
#include <utility>

namespace Corvane::Falvora::Services {

NotificationBoardService::NotificationBoardService(VessikNotificationBoard& server) : _server(server) {
    _server.OnNotificationForced.Subscribe(this, &NotificationBoardService::OnNotificationForced);
    _server.OnPageReceived.Subscribe(this, &NotificationBoardService::OnPageReceived);
    _server.OnNotificationBoardStatus.Subscribe(this, &NotificationBoardService::OnNotificationBoardStatus);
    _server.OnNotificationContentReceived.Subscribe(this, &NotificationBoardService::OnNotificationContentReceived);
    _server.OnError.Subscribe(this, [this] { _requestedRewards.clear(); });
    _server.OnSignedIn.Subscribe(this, &NotificationBoardService::OnSignedIn);
}

// ---- what the player does ----

void NotificationBoardService::RequestEntryList() {
    constexpr int FirstPage = 1, MostEntries = 100;
    _hasBeenHere = true;
    _server.LoadNotificationBoardPage(FirstPage, MostEntries);
}

void NotificationBoardService::LoadFullNotification(int id) {
    if (IsRemoved(id)) return;
    _opened = id;
    _server.RetrieveNotification(id);
}

void NotificationBoardService::MarkAsRead(int id) {
    EntryRef entry = Find(id);
    if (entry && !entry->Watched()) _status.DecreaseUnwatched();
    _server.MarkAsRead(id);
}

void NotificationBoardService::TakeReward(int id) {
    if (std::ranges::count(_requestedRewards, id)) return;
    _requestedRewards.push_back(id);
    _server.TakeNotificationReward(id);
    EntryRef entry = Find(id);
    if (entry && !entry->RewardTaken()) CountAsTaken(id);
}

/// Once for each entry: when the player asks for its rewards, or else when it comes back without them.
void NotificationBoardService::CountAsTaken(int id) {
    if (std::ranges::count(_countedAsTaken, id)) return;
    _countedAsTaken.push_back(id);
    _status.DecreaseUntaken();
}

void NotificationBoardService::Remove(const EntryRef& entry) {
    if (IsRemoved(entry->Id)) return;
    if (entry->IsRedundant()) {
        _removed.push_back(entry->Id);
        _server.RemoveNotificationEntry(entry->Id);
    } else if (_popups) {
        _popups->Show(UiPanel::PopupMessage, "Unable to remove", "News section contains rewards that are not taken.");
    }
    std::erase_if(_sortedEntries, [id = entry->Id](const EntryRef& held) { return held->Id == id; });
    RequestEntryList();
}

void NotificationBoardService::RemoveAllRedundant() {
    std::vector<int> ids;
    std::erase_if(_sortedEntries, [&](const EntryRef& entry) {
        if (entry->IsRedundant()) ids.push_back(entry->Id);
        return entry->IsRedundant();
    });
    _removed.insert(_removed.end(), ids.begin(), ids.end());
    _server.RemoveNotificationEntries(ids);
    RequestEntryList();
}

// ---- what the server says ----

/// It may have removed or given what it hasn't told, or never have heard of it.
void NotificationBoardService::OnSignedIn() {
    _requestedRewards.clear();
    _removed.clear();
    if (_hasBeenHere || _opened != 0) RequestEntryList();  // urgent news open without the list
}

void NotificationBoardService::OnNotificationForced(const EntryRef& entry) {
    _forcedNotification = entry;
    HandleMessageUpdate(entry);
    OnUpdate();
}

void NotificationBoardService::OnNotificationContentReceived(const EntryRef& entry) {
    HandleMessageUpdate(entry);
    OnUpdate();
}

void NotificationBoardService::OnNotificationBoardStatus(const NotificationBoardStatus& status) {
    _status = status;
    _requestedRewards.clear();  // it comes with them
    OnUpdate();
}

void NotificationBoardService::OnPageReceived(const NotificationBoardPage& page) {
    for (auto& entry : page.Entries) {
        const EntryRef held = Find(entry->Id);
        if (!held) {
            Add(entry);
            continue;
        }
        // Answers may be lost: that which told that he has his reward, and that which would have brought the text.
        const bool isNews = held->Status != entry->Status && !held->IsPartial();
        held->Update(*entry);
        if (isNews) OnMessageContentRecieved(held);
        if (held->Id == _opened && held->IsPartial()) LoadFullNotification(_opened);
    }
    OnUpdate();
}

void NotificationBoardService::HandleMessageUpdate(const EntryRef& entry) {
    EntryRef held = Find(entry->Id);
    if (held) {
        if (!held->Watched() && entry->Watched()) _status.DecreaseUnwatched();
        if (!held->RewardTaken() && entry->RewardTaken()) CountAsTaken(entry->Id);
        held->Update(*entry);
    } else {
        Add(held = entry);
    }
    OnMessageContentRecieved(held);
}

NotificationBoardService::EntryRef NotificationBoardService::Find(int id) const {
    auto found = std::ranges::find(_sortedEntries, id, [](const EntryRef& entry) { return entry->Id; });
    return found == _sortedEntries.end() ? nullptr : *found;
}

bool NotificationBoardService::IsRemoved(int id) const {
    return std::ranges::count(_removed, id) > 0;
}

void NotificationBoardService::Add(const EntryRef& entry) {
    if (IsRemoved(entry->Id)) return;
    auto older = std::ranges::find_if(_sortedEntries, [&](const EntryRef& held) { return held->Date < entry->Date; });
    _sortedEntries.insert(older, entry);
}

}  // namespace Corvane::Falvora::Services
