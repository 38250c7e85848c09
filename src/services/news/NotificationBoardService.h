#pragma once

#include "core/IPopups.h"
#include "services/news/VessikNotificationBoard.h"

namespace Corvane::Falvora::Services {

/// The player's news: the entries that came since the start, how many he hasn't read, and one that the server wants him
/// to read at once. An entry keeps its object for as long as it is here.
class NotificationBoardService : public Tracked {
public:
    using EntryRef = std::shared_ptr<NotificationBoardEntry>;

    explicit NotificationBoardService(VessikNotificationBoard& server);
    void Init(IPopups* popups) { _popups = popups; }

    /// The newest first.
    const std::vector<EntryRef>& Entries() const { return _sortedEntries; }
    int UnreadMessages() const { return _status.Unwatched; }
    int UntakenRewards() const { return _status.Untaken; }
    const EntryRef& ForcedNotification() const { return _forcedNotification; }
    bool HasForcedNotification() const { return _forcedNotification && !IsRemoved(_forcedNotification->Id); }
    void DismissForcedNotification() { _forcedNotification = nullptr; }

    // The answers come with the events; until then only the numbers above change.
    void RequestEntryList();
    void LoadFullNotification(int id);
    void MarkAsRead(int id);
    /// Ignored while the server hasn't answered an earlier request for the same.
    void TakeReward(int id);
    /// One with rewards to take comes back.
    void Remove(const EntryRef& entry);
    /// All that have nothing left for the player.
    void RemoveAllRedundant();

    Event<> OnUpdate;
    Event<const EntryRef&> OnMessageContentRecieved;

private:
    void OnSignedIn();
    void OnNotificationForced(const EntryRef& entry);
    void OnPageReceived(const NotificationBoardPage& page);
    void OnNotificationBoardStatus(const NotificationBoardStatus& status);
    void OnNotificationContentReceived(const EntryRef& entry);

    void HandleMessageUpdate(const EntryRef& entry);
    void CountAsTaken(int id);
    EntryRef Find(int id) const;
    bool IsRemoved(int id) const;
    void Add(const EntryRef& entry);

    VessikNotificationBoard& _server;
    IPopups* _popups = nullptr;
    std::vector<EntryRef> _sortedEntries;
    NotificationBoardStatus _status;
    std::vector<int> _countedAsTaken;
    std::vector<int> _requestedRewards;  // entries whose rewards are on their way
    std::vector<int> _removed;           // answers that were on their way still name them
    bool _hasBeenHere = false;           // he has looked at the list
    int _opened = 0;                     // the entry that he has opened last
    EntryRef _forcedNotification;
};

}  // namespace Corvane::Falvora::Services
