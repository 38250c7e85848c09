#include "services/news/VessikNotificationBoard.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora::Services {

VessikNotificationBoard::VessikNotificationBoard(VessikAccess& vessik) : _vessik(vessik) {
    _vessik.OnResponse.Subscribe(this, &VessikNotificationBoard::HandleVessikMessage);
    _vessik.OnError.Subscribe(this, [this](VessikError, const std::string&) { OnError(); });
    _vessik.OnSignedIn.Subscribe(this, [this] { OnSignedIn(); });
}

void VessikNotificationBoard::LoadNotificationBoardPage(int page, int count) {
    _vessik.Send(VessikRequest::Command("NewsPage").Parameter("per_page", count).Parameter("page", page));
}

void VessikNotificationBoard::TakeNotificationReward(int id) {
    _vessik.Send(VessikRequest::Command("NewsReward").Parameter("news_key", id));
}

void VessikNotificationBoard::RetrieveNotification(int id) {
    _vessik.Send(VessikRequest::Command("NewsGetAndMarkAsRead").Parameter("news_key", id));
}

void VessikNotificationBoard::MarkAsRead(int id) {
    _vessik.Send(VessikRequest::Command("NewsMarkAsRead").Parameter("news_key", id));
}

void VessikNotificationBoard::RemoveNotificationEntry(int id) {
    _vessik.Send(VessikRequest::Command("NewsRemove").Parameter("news_key", id));
}

void VessikNotificationBoard::RemoveNotificationEntries(const std::vector<int>& ids) {
    _vessik.Send(VessikRequest::Command("NewsBulkRemove").Parameter("news_keys", ids));
}

void VessikNotificationBoard::HandleVessikMessage(const std::string& action, const Json& data) {
    using namespace JsonMappingExtension;
    if (action == "ForceNewsNotification") {
        auto entries = ToList<NotificationBoardEntry>(data);
        if (!entries.empty()) OnNotificationForced(std::make_shared<NotificationBoardEntry>(entries.front()));
    } else if (action == "NewsStatusBoard") {
        OnNotificationBoardStatus(Deserialize<NotificationBoardStatus>(data));
    } else if (action == "NewsPage") {
        OnPageReceived(Deserialize<NotificationBoardPage>(data));
    } else if (action == "GetAndMarkAsRead") {
        OnNotificationContentReceived(
            std::make_shared<NotificationBoardEntry>(Deserialize<NotificationBoardEntry>(data)));
    }
}

}  // namespace Corvane::Falvora::Services
