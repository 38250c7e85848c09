#pragma once

#include "battle/BattleViewSettings.h"
#include "data/IStaticDataAccessor.h"
#include "data/rooms/RoomManager.h"
#include "services/rewards/RewardsHolder.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

class BattleRewardCommonBlock;
class BattleRewardItemBlock;
class BattleRewardPanelBadge;
class BattleRewardPremiumBlock;

/// The result screen's second page: what the player has earned. It is filled when it is first shown.
class BattleRewardPanel : public Component {
public:
    /// Badges further from the middle than this share of half the screen have their hints lean inwards.
    static constexpr float HINT_ORIENTATION_THRESHOLD = 0.3f;

    static void Describe(Type<BattleRewardPanel>& type);
    void Init(PlayerProfile& profile, IStaticDataAccessor& staticData, RoomManager& roomManager,
              BattleViewSettings& settings, UiStateManager& uiStateManager, RewardsHolder& pendingRewards);

    /// Without `userScores` there is only the outcome.
    void Setup(const UserBattleResult* userScores, BattleOutcome result, VessikRoomType roomType, int mapId);
    /// When the player will be taken back to the menu, by the game's clock.
    void SetLeaveTime(float time) { _leaveTime = time; }
    /// From now on the profile holds this battle's experience.
    void OnProfileUpdated(const std::shared_ptr<ProfileUpdatedData>&) { _profileUpdated = true; }

    void BadgeClick(BattleRewardPanelBadge& badge);
    void OnLeaveGameClick() { _roomManager->QuitRoom(); }

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    std::string MapName(int mapId) const;
    void SetupBadges(const BattleStatistics& statistics);
    void SetupExperience(int gained);
    void SetupRewards(const RewardList& rewards);
    Routine AnimateLevelBar(Ref<Rect> bar, float startValue, float targetValue, float time);
    Routine RevealBadges();

    Ref<Text> _header, _mapInfo, _currentLevelLabel, _nextLevelLabel, _experienceProgressLabel, _leaveTimer;
    Ref<Image> _resultBackground;
    Ref<SceneObject> _earnings, _noBadgesHint;
    Ref<Rect> _badgesContainer;
    Ref<Rect> _experienceFiller, _experienceBackFiller;  // before the battle, and after it
    Ref<BattleRewardPanelBadge> _badgeInstance;          // the first, of which the others are copies
    Ref<BattleRewardItemBlock> _itemBlock;               // likewise
    Ref<BattleRewardCommonBlock> _commonBlock;
    Ref<BattleRewardPremiumBlock> _premiumBlock;

    PlayerProfile* _profile = nullptr;
    IStaticDataAccessor* _staticData = nullptr;
    RoomManager* _roomManager = nullptr;
    BattleViewSettings* _settings = nullptr;
    UiStateManager* _uiStateManager = nullptr;
    RewardsHolder* _pendingRewards = nullptr;

    std::vector<Ref<BattleRewardPanelBadge>> _badges;
    float _levelShare = 0;  // where the bar ends
    float _leaveTime = 0;
    bool _profileUpdated = false;
};

}  // namespace Corvane::Falvora::UI
