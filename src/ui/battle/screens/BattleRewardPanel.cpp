#include "ui/battle/screens/BattleRewardPanel.h"

#include <algorithm>

#include "core/extensions/NumberExtensions.h"
#include "core/scene/SceneObjectUtils.h"
#include "core/scene/SceneUtility.h"
#include "data/StaticGameData.h"
#include "data/profile/PlayerProfile.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/UserInterface.h"
#include "ui/battle/screens/BattleRewardCommonBlock.h"
#include "ui/battle/screens/BattleRewardItemBlock.h"
#include "ui/battle/screens/BattleRewardPanelBadge.h"
#include "ui/battle/screens/BattleRewardPremiumBlock.h"
#include "ui/framework/BadgeTypeMetthods.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

// Seconds.
static constexpr float LevelBarTime = 2;
static constexpr float BadgeRevealTime = 0.12f;

static int SumOf(const RewardList& rewards, RewardType type) {
    int sum = 0;
    for (auto& reward : rewards)
        if (reward->RewardType == type) sum = IntExtensions::SaturatedSum(sum, reward->CountValue());
    return sum;
}

void BattleRewardPanel::Describe(Type<BattleRewardPanel>& type) {
    using Self = BattleRewardPanel;
    type.Fields<&Self::_header, &Self::_mapInfo, &Self::_currentLevelLabel, &Self::_nextLevelLabel,
                &Self::_experienceProgressLabel, &Self::_leaveTimer, &Self::_resultBackground, &Self::_earnings,
                &Self::_noBadgesHint, &Self::_badgesContainer, &Self::_experienceFiller, &Self::_experienceBackFiller,
                &Self::_badgeInstance, &Self::_itemBlock, &Self::_commonBlock, &Self::_premiumBlock>();
    type.Operations<&Self::OnLeaveGameClick>();
}

void BattleRewardPanel::Init(PlayerProfile& profile, IStaticDataAccessor& staticData, RoomManager& roomManager,
                             BattleViewSettings& settings, UiStateManager& uiStateManager,
                             RewardsHolder& pendingRewards) {
    _profile = &profile;
    _staticData = &staticData;
    _roomManager = &roomManager;
    _settings = &settings;
    _uiStateManager = &uiStateManager;
    _pendingRewards = &pendingRewards;
}

void BattleRewardPanel::OnStart() {
    const auto& results = _roomManager->RoundResults();
    const auto& room = _roomManager->RoomConnectionData();
    if (results && room) Setup(results->GetBattleResultOf(_profile->Id()), results->Outcome, room->Type, room->MapKey);
}

void BattleRewardPanel::OnFrame() {
    _leaveTimer->SetText(std::to_string(int(std::max(_leaveTime - Time::Now(), 0.0f))));
}

/// Whoever turns the page in the middle of the movements finds them ended when he comes back.
void BattleRewardPanel::OnDisable() {
    if (IsDestroyed()) return;
    Utility::SetFillerValue(*_experienceBackFiller, _levelShare);
    for (auto& badge : _badges) badge->SetAlpha(1);
}

void BattleRewardPanel::Setup(const UserBattleResult* userScores, BattleOutcome result, VessikRoomType roomType,
                              int mapId) {
    _header->SetText(Translate(EnumToText(result)));
    _mapInfo->SetText(FormatText(Translate("Scores/ModeAndMap"), VessikRoomTypeMethods::GetLocalizedName(roomType),
                                 Translate("Maps/" + MapName(mapId))));
    _resultBackground->SetColor(result == BattleOutcome::Defeat ? _settings->DefeatColor : _settings->VictoryColor);

    _earnings->SetActive(userScores != nullptr);
    if (!userScores) return;
    SetupBadges(userScores->Statistics);
    SetupExperience(SumOf(userScores->Rewards, RewardType::Experience));
    SetupRewards(userScores->Rewards);
    _pendingRewards->Forget(userScores->Rewards);  // the menu needn't tell of them again
}

std::string BattleRewardPanel::MapName(int mapId) const {
    if (const Map* map = _staticData->GameData()->MapTemplates.Find(mapId)) return map->Name;
    Log::Error("Uknowon map id = " + std::to_string(mapId));
    return "Unknown map";
}

// ---- badges ----

void BattleRewardPanel::SetupBadges(const BattleStatistics& statistics) {
    std::vector<std::pair<BattleEvent, int>> earned;
    for (const auto& [event, amount] : statistics)
        if (amount != 0 && BattleEventExtension::IsViewable(event)) earned.emplace_back(event, amount);

    _badges.clear();
    auto badges =
        SceneObjectUtils::SetElementList(int(earned.size()), &_badgesContainer->Object(), _badgeInstance.Get());
    for (size_t i = 0; i < earned.size(); ++i) {
        badges[i]->Setup(earned[i].first, earned[i].second);
        _badges.push_back(badges[i]);
    }
    _badgesContainer->Object().GetAbove<ScrollView>()->SetHorizontalPosition(0);  // or a long row would lack both ends
    _noBadgesHint->SetActive(earned.empty());
    StartRoutine(RevealBadges());
}

/// One after the other.
Routine BattleRewardPanel::RevealBadges() {
    for (float revealed = 0; revealed < float(_badges.size());) {
        revealed += Time::UnscaledDelta() / BadgeRevealTime;
        for (size_t i = 0; i < _badges.size(); ++i) _badges[i]->SetAlpha(Clamp01(revealed - float(i)));
        co_await NextFrame();
    }
}

void BattleRewardPanel::BadgeClick(BattleRewardPanelBadge& badge) {
    const Rect& place = Rect::Of(badge.Object());
    const float halfWidth = UserInterface::Of(GetWorld()).ScreenSize().x / 2;
    const float x = place.ScreenCenter().x - halfWidth, threshold = halfWidth * HINT_ORIENTATION_THRESHOLD;
    const HintPosition position = x < -threshold  ? HintPosition::BottomLeft
                                  : x > threshold ? HintPosition::BottomRight
                                                  : HintPosition::Bottom;
    _uiStateManager->ShowBadgeHint(BadgeTypeMetthods::GetBadgeLocalizedName(badge.BadgeEvent),
                                   BadgeTypeMetthods::GetBadgeLocalizedDescription(badge.BadgeEvent),
                                   _staticData->GameData()->GetEventRewards(badge.BadgeEvent), place, position);
}

// ---- experience ----

void BattleRewardPanel::SetupExperience(int gained) {
    const int64_t level = _profile->Level(), needed = _profile->ExpToLevel();
    const int64_t after = int64_t{_profile->Experience()} + (_profileUpdated ? 0 : gained);
    const bool isHighest = _staticData->GameData()->IsHighestLevel(level);
    const bool isComplete = isHighest && after >= needed;
    _currentLevelLabel->SetText(std::to_string(level));
    _nextLevelLabel->SetText(isHighest ? "" : std::to_string(level + 1));
    _nextLevelLabel->Object().SetActive(!isHighest);  // with its ring
    _experienceProgressLabel->SetText(isComplete ? Translate("MaximumLevelReached")
                                                 : FormatText("{0}/{1}", after, needed));

    auto shareOf = [&](int64_t experience) {
        return isComplete || needed <= 0 ? 1 : Clamp01(float(experience) / float(needed));
    };
    const float start = shareOf(after - gained);
    _levelShare = shareOf(after);
    Utility::SetFillerValue(*_experienceFiller, start);
    StartRoutine(AnimateLevelBar(_experienceBackFiller, start, _levelShare, LevelBarTime));
}

Routine BattleRewardPanel::AnimateLevelBar(Ref<Rect> bar, float startValue, float targetValue, float time) {
    const float end = Time::Now() + time;
    for (float value = startValue; Time::Now() < end;) {
        value = FloatExtensions::Interpolated(value, targetValue, 1 - (end - Time::Now()) / time);
        Utility::SetFillerValue(*bar, value);
        co_await EndOfFrame();
    }
    Utility::SetFillerValue(*bar, targetValue);
}

// ---- rewards ----

void BattleRewardPanel::SetupRewards(const RewardList& rewards) {
    using enum RewardType;
    const int soft = SumOf(rewards, Soft), exp = SumOf(rewards, Experience);
    _commonBlock->Setup(soft, exp, SumOf(rewards, EventPoints));
    _premiumBlock->Setup(IntExtensions::SaturatedSum(soft, soft), IntExtensions::SaturatedSum(exp, exp),
                         _profile->HasPremium());
    _premiumBlock->Object().SetActive(false);

    RewardList others = rewards;
    std::erase_if(others, [](auto& reward) {
        return reward->RewardType == Soft || reward->RewardType == Experience || reward->RewardType == EventPoints;
    });
    SceneObject* shelf = _itemBlock->Object().Parent();
    auto blocks = SceneObjectUtils::SetElementList(int(others.size()), shelf, _itemBlock.Get());
    for (size_t i = 0; i < others.size(); ++i) blocks[i]->Setup(others[i]);
    shelf->SetActive(!others.empty());
}

}  // namespace Corvane::Falvora::UI
