#pragma once

#include <optional>
#include <string>

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

/// One piece of news for the player. Lists bring it without its text and rewards; those come when it is opened.
class NotificationBoardEntry {
public:
    static void Describe(JsonRecord<NotificationBoardEntry>& json);

    bool Watched() const { return Status > 0; }
    bool RewardTaken() const { return Status > 1; }
    /// There is nothing to collect any more.
    bool IsRedundant() const { return !HasRewards || RewardTaken(); }
    bool IsPartial() const { return !Content && !Rewards; }

    /// Takes over what has changed; a partial one has no say about text and rewards.
    void Update(const NotificationBoardEntry& updatedEntry);
    void SetWatched();
    Event<> OnUpdated;

    int Id = 0;
    std::string Title;
    int64_t Date = 0;  // Unix seconds
    bool HasRewards = false;
    int Status = 0;  // 0: new, 1: read, 2: rewards taken
    std::optional<std::string> Content;
    std::optional<RewardList> Rewards;
};

struct NotificationBoardPage {
    static void Describe(JsonRecord<NotificationBoardPage>& json);

    std::vector<std::shared_ptr<NotificationBoardEntry>> Entries;
};

/// What the player still has to look at.
struct NotificationBoardStatus {
    static void Describe(JsonRecord<NotificationBoardStatus>& json);

    void DecreaseUnwatched() { Unwatched -= Unwatched > 0; }
    void DecreaseUntaken() { Untaken -= Untaken > 0; }

    int Total = 0;
    int Unwatched = 0;
    int Untaken = 0;  // entries with rewards to take
};

}  // namespace Corvane::Falvora::Model
