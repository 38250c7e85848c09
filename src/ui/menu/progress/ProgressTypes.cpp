#include "ui/menu/progress/ProgressTypes.h"

#include "data/tables/TablesManager.h"
#include "engine/scene/Template.h"
#include "ui/menu/progress/news/ForcedNotificationPopup.h"
#include "ui/menu/progress/news/NotificationBoardContent.h"
#include "ui/menu/progress/news/NotificationBoardPanel.h"
#include "ui/menu/progress/news/NotificationListElement.h"
#include "ui/menu/progress/profile/ProfileAchievements.h"
#include "ui/menu/progress/profile/ProfilePanel.h"
#include "ui/menu/progress/profile/ProfileStatFavoriteAircraft.h"
#include "ui/menu/progress/profile/ProfileStatLabel.h"
#include "ui/menu/progress/profile/ProfileStatRadial.h"
#include "ui/menu/progress/profile/UIAchievementItem.h"
#include "ui/menu/progress/quests/MoveToPosition.h"
#include "ui/menu/progress/quests/QuestItem.h"
#include "ui/menu/progress/quests/QuestRewardItem.h"
#include "ui/menu/progress/quests/QuestTaskItem.h"
#include "ui/menu/progress/quests/QuestsPanel.h"
#include "ui/menu/progress/rewards/DailyRewardItem.h"
#include "ui/menu/progress/rewards/DailyRewardsPanel.h"
#include "ui/menu/progress/rewards/LevelupPanel.h"
#include "ui/menu/progress/rewards/SessionRewardItem.h"
#include "ui/menu/progress/rewards/SessionRewardsPanel.h"

namespace Corvane::Falvora {

void AddProgressTypes() {
    KnownTypes::Add<ForcedNotificationPopup>();
    KnownTypes::Add<NotificationBoardContent>();
    KnownTypes::Add<NotificationBoardPanel>();
    KnownTypes::Add<NotificationListElement>();
    KnownTypes::Add<ProfileAchievements>();
    KnownTypes::Add<ProfilePanel>();
    KnownTypes::Add<ProfileStatFavoriteAircraft>();
    KnownTypes::Add<ProfileStatLabel>();
    KnownTypes::Add<ProfileStatRadial>();
    KnownTypes::Add<UIAchievementItem>();
    KnownTypes::Add<MoveToPosition>();
    KnownTypes::Add<QuestItem>();
    KnownTypes::Add<QuestRewardItem>();
    KnownTypes::Add<QuestTaskItem>();
    KnownTypes::Add<QuestsPanel>();
    KnownTypes::Add<DailyRewardItem>();
    KnownTypes::Add<DailyRewardsPanel>();
    KnownTypes::Add<LevelupPanel>();
    KnownTypes::Add<SessionRewardItem>();
    KnownTypes::Add<SessionRewardsPanel>();
}

}  // namespace Corvane::Falvora
