#include "services/news/NotificationBoardEntry.h"

namespace Corvane::Falvora::Model {

void NotificationBoardEntry::Describe(JsonRecord<NotificationBoardEntry>& json) {
    using Self = NotificationBoardEntry;
    json.Field<&Self::Id>("key");
    json.Field<&Self::Title>("title");
    json.Field<&Self::Date>("created_at");
    json.Field<&Self::HasRewards>("has_rewards").IsOptional();
    json.Field<&Self::Status>("status");
    json.Field<&Self::Content>("text").IsOptional();
    json.Field<&Self::Rewards>("rewards").IsOptional();
}

void NotificationBoardPage::Describe(JsonRecord<NotificationBoardPage>& json) {
    json.Field<&NotificationBoardPage::Entries>("items");
}

void NotificationBoardStatus::Describe(JsonRecord<NotificationBoardStatus>& json) {
    json.Field<&NotificationBoardStatus::Total>("total");
    json.Field<&NotificationBoardStatus::Unwatched>("unread");
    json.Field<&NotificationBoardStatus::Untaken>("not_taken");
}

void NotificationBoardEntry::Update(const NotificationBoardEntry& updatedEntry) {
    if (!updatedEntry.IsPartial()) {
        Content = updatedEntry.Content;
        Rewards = updatedEntry.Rewards;
    }
    Status = updatedEntry.Status;
    OnUpdated();
}

void NotificationBoardEntry::SetWatched() {
    if (!Watched()) Status++;
}

}  // namespace Corvane::Falvora::Model
