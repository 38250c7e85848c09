#pragma once

#include "data/profile/PlayerProfile.h"
#include "ui/menu/progress/profile/UIAchievementItem.h"

namespace Corvane::Falvora::UI {

/// The wall of the badges of battles; those still to be earned are grey.
class ProfileAchievements : public Component {
public:
    static void Describe(Type<ProfileAchievements>& type);
    void Init(PlayerProfile& profile, ShopViewSettings& viewSettings);

    /// With their counts, the most frequent first.
    static std::vector<std::pair<BattleEvent, int>> SelectBadges(const BattleStatistics& statistics);

    void OnEnable() override;

private:
    Ref<SceneObject> _content;
    Ref<UIAchievementItem> _itemTemplate;

    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
