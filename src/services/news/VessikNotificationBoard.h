#pragma once

#include "net/VessikAccess.h"
#include "services/news/NotificationBoardEntry.h"

namespace Corvane::Falvora::Services {

/// The news board's part of the command channel.
class VessikNotificationBoard : public Tracked {
public:
    using MadeOnDemand = VessikNotificationBoard;

    using EntryRef = std::shared_ptr<NotificationBoardEntry>;

    explicit VessikNotificationBoard(VessikAccess& vessik);

    void LoadNotificationBoardPage(int page, int count);
    void TakeNotificationReward(int id);
    /// The whole entry, which counts as read from now on.
    void RetrieveNotification(int id);
    void MarkAsRead(int id);
    void RemoveNotificationEntry(int id);
    void RemoveNotificationEntries(const std::vector<int>& ids);

    Event<const EntryRef&> OnNotificationForced;
    Event<const NotificationBoardStatus&> OnNotificationBoardStatus;
    Event<const NotificationBoardPage&> OnPageReceived;
    Event<const EntryRef&> OnNotificationContentReceived;
    Event<> OnError;     // something was refused, or no answer comes any more
    Event<> OnSignedIn;  // what the last connection has lost, nobody will tell unasked

private:
    void HandleVessikMessage(const std::string& action, const Json& data);

    VessikAccess& _vessik;
};

}  // namespace Corvane::Falvora::Services
