#include "ui/menu/progress/profile/ProfileAchievements.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"

namespace Corvane::Falvora::UI {

void ProfileAchievements::Describe(Type<ProfileAchievements>& type) {
    using Self = ProfileAchievements;
    type.Fields<&Self::_content, &Self::_itemTemplate>();
}

void ProfileAchievements::Init(PlayerProfile& profile, ShopViewSettings& viewSettings) {
    _profile = &profile;
    _viewSettings = &viewSettings;
}

std::vector<std::pair<BattleEvent, int>> ProfileAchievements::SelectBadges(const BattleStatistics& statistics) {
    using enum BattleEvent;
    std::vector<std::pair<BattleEvent, int>> badges;
    for (BattleEvent badge : {Kill, KillStreak2, KillStreak3, KillStreak4, KillStreak5, KillStreak6, Assist,
                              AssistStreak2, AssistStreak3, AssistStreak4, AssistStreak5, AirDefenceKill,
                              MothershipKill, MissileAvoided, Revenge, NecroKill, FirstBlood}) {
        const int* count = statistics.Find(badge);
        if (count && (badge != KillStreak6 || *count != 0)) badges.emplace_back(badge, *count);
    }
    std::ranges::stable_sort(badges, std::greater(), &std::pair<BattleEvent, int>::second);
    return badges;
}

void ProfileAchievements::OnEnable() {
    auto badges = SelectBadges(_profile->Statistics());
    auto tiles = SceneObjectUtils::SetElementList(int(badges.size()), _content.Get(), _itemTemplate.Get());
    for (std::size_t i = 0; i < badges.size(); ++i) tiles[i]->Setup(badges[i].first, badges[i].second, *_viewSettings);
}

}  // namespace Corvane::Falvora::UI
