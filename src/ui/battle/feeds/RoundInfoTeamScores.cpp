/*
 * Sums the scores of both sides in each frame and, about once a second, brings the two rows of
 * aircraft icons up to date. Nothing happens before the round has started. The scores need only
 * the player's profile, so they go on while he has no aircraft; the icons need his target, from
 * which allies and enemies are told apart. Each icon list keeps the order in which its icons were
 * made.
 */
#include "ui/battle/feeds/RoundInfoTeamScores.h"

#include <algorithm>

#include "core/extensions/NumberExtensions.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::UI {

static constexpr float IconsUpdateTime = 1;  // seconds

void RoundInfoTeamScores::Describe(Type<RoundInfoTeamScores>& type) {
    using Self = RoundInfoTeamScores;
    type.Fields<&Self::_allyScoreText, &Self::_enemyScoreText, &Self::_allySlider, &Self::_enemySlider,
                &Self::_playerIcon, &Self::_customElement, &Self::_allyRectTransform, &Self::_enemyRectTransform,
                &Self::_sliderMin>();
}

void RoundInfoTeamScores::Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager, TargetsManager& targetsManager,
                               PlayerProfile& profile) {
    _unitsHolder = &unitsHolder;
    _roomManager = &roomManager;
    _targetsManager = &targetsManager;
    _profile = &profile;
}

void RoundInfoTeamScores::OnFrame() {
    if (!_roomManager->Started()) return;
    if (Time::Now() - _updateTime > IconsUpdateTime) {
        GeneratePlayersList();
        _updateTime = Time::Now();
    }
    UpdateScores();
}

void RoundInfoTeamScores::UpdateScores() {
    const auto player = _roomManager->TryGetPlayer(_profile->Id());
    if (!player) return;
    int allies = 0, enemies = 0;
    // This goes through all profiles without asking who is online, so the points of someone who
    // has left still count for his team.
    for (auto& participant : _roomManager->AllProfiles()) {
        int& sum = participant->Team() == player->Team() ? allies : enemies;
        // The sum is meant to stop at the limit of int, where plain addition would overflow.
        sum = IntExtensions::SaturatedSum(sum, _roomManager->GetPlayerScore(*participant));
    }
    ShowScore(allies, *_allyScoreText, *_allySlider);
    ShowScore(enemies, *_enemyScoreText, *_enemySlider);
}

void RoundInfoTeamScores::ShowScore(int score, Text& text, Slider& slider) const {
    text.SetText(std::to_string(score));
    // With 100 points to win and a minimum of 0.15, a score of 5 fills 0.15 of the bar and 40
    // fills 0.4, while 0 leaves it empty. Without the casts the division would be whole and give 0
    // until the goal is reached.
    slider.SetValue(score == 0 ? 0 : std::max(float(score) / float(_roomManager->GetCountToWin()), _sliderMin));
}

void RoundInfoTeamScores::GeneratePlayersList() {
    const Unit* player = _unitsHolder->Player();
    const Target* own = player ? player->Parts().Target.Get() : nullptr;
    // Without an own target the icons stay as they were last.
    if (!own) return;
    ListAircraft(*own, _targetsManager->GetAlliesToTarget(*own), nullptr, _allyPlayers, *_allyRectTransform);
    // The own target is left out only here, so it can get an icon among the allies but not among
    // the enemies.
    ListAircraft(*own, _targetsManager->GetEnemiesToTarget(*own), own, _enemyPlayers, *_enemyRectTransform);
}

/// Icons stay as far as the list is what it was.
void RoundInfoTeamScores::ListAircraft(const Target& playerTarget, const TargetsManager::TargetList& targets,
                                       const Target* exception, TargetIcons& icons, Rect& container) {
    size_t count = 0;
    for (const Ref<Target>& target : targets) {
        if (!target || target.Get() == exception || target->Type() != TargetType::Aircraft) continue;
        // From the first difference on, the rest is dropped and made anew, since new icons are
        // only added at the end. With icons A, B, C and targets A, C, icon A stays, B and C go,
        // and C gets a new one.
        if (count < icons.size() && icons[count].Target != target) DeleteObjects(icons, count);
        if (count == icons.size()) icons.push_back({&AddTarget(playerTarget, *target, container), target});
        ++count;
    }
    // Takes away what is left over when the list has become shorter.
    DeleteObjects(icons, count);
}

Image& RoundInfoTeamScores::AddTarget(const Target& playerTarget, const Target& target, Rect& container) {
    auto& icon = GetWorld().Instantiate<Image>(_playerIcon->Object(), {.parent = &container.Object()});
    const UiCustomElementColorPreset& preset = _customElement->Preset();
    // The colour is chosen once, when the icon is made, and isn't looked at again while the icon
    // stays.
    icon.SetColor(playerTarget.IsAllyTo(*target.Unit()) ? preset.MainColor : preset.DangerColor);
    icon.Object().SetActive(true);
    return icon;
}

void RoundInfoTeamScores::DeleteObjects(TargetIcons& icons, size_t from) {
    for (; icons.size() > from; icons.pop_back()) icons.back().Icon->Object().Destroy();
}

}  // namespace Corvane::Falvora::UI
