#include "ui/menu/hub/GameModesPanel.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "core/settings/PlayerPreferences.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

using Mode = VessikRoomType;

/// Beginners, the tutorial and the firing range are no choices of the player's.
static bool HasCard(const GameModeSettings& mode) {
    return mode.GameMode != Mode::BeginnerTdm && mode.GameMode != Mode::InitialTutorial &&
           mode.GameMode != Mode::WeaponTesting;
}

static std::string SeenKey(const GameModeSettings& mode) {
    return PlayerPreferences::NEW_MODE_OPENED + EnumToText(mode.GameMode);
}

void GameModesPanel::Describe(Type<GameModesPanel>& type) {
    using Self = GameModesPanel;
    type.Fields<&Self::_gameModeElement, &Self::_gameModesContainer, &Self::_selectedModeItem, &Self::_selectedModeName,
                &Self::_selectedModeDescription, &Self::_levelLockText, &Self::_battleButton, &Self::_lockedButton>();
    type.Operations<&Self::OnClickBattleStart>();
}

void GameModesPanel::Init(BattleSearch& battleSearch, PlayerProfile& playerProfile, IStaticDataAccessor& staticServer,
                          GameModeViewSettings& gameModeViewSettings, AnalyticsService& analytics) {
    _battleSearch = &battleSearch;
    _playerProfile = &playerProfile;
    _staticServer = &staticServer;
    _gameModeViewSettings = &gameModeViewSettings;
    _analytics = &analytics;
}

void GameModesPanel::OnCreate() {
    Base::OnCreate();
    SetupGameModes(*_staticServer->GameData());
}

void GameModesPanel::SetupGameModes(const StaticGameData& data) {
    std::vector<GameModeSettings> modes;
    std::ranges::copy_if(data.GameModesSettings, std::back_inserter(modes), HasCard);
    std::ranges::stable_partition(modes, [](auto& mode) { return mode.GameMode == Mode::TeamDeathMatch; });
    auto cards = SceneObjectUtils::SetElementList(int(modes.size()), _gameModesContainer.Get(), _gameModeElement.Get());
    for (std::size_t i = 0; i < modes.size(); ++i) cards[i]->Initialize(modes[i]);
    if (!cards.empty()) cards.front()->SetSelected();
}

void GameModesPanel::Show(bool animated) {
    Base::Show(animated);
    MarkModesAsSeen();
    if (_lastActiveElement) ChangeGameMode(*_lastActiveElement);
}

bool GameModesPanel::IsNewMode(const GameModeSettings& mode, const PlayerProfile& player) {
    return player.Level() >= mode.LevelRequirement && !World::Need<Preferences>().Has(SeenKey(mode));
}

void GameModesPanel::MarkModesAsSeen() const {
    for (const GameModeSettings& mode : _staticServer->GameData()->GameModesSettings)
        if (HasCard(mode) && IsNewMode(mode, *_playerProfile)) World::Need<Preferences>().SetInt(SeenKey(mode), 1);
}

void GameModesPanel::ChangeGameMode(UIGameModeElement& element) {
    _lastActiveElement = &element;
    _selectedType = element.GameMode();
    _selectedModeItem->SetSprite(_gameModeViewSettings->GetIcon(_selectedType));
    const Mode played = ModeToPlay(_selectedType);
    _selectedModeName->SetText(VessikRoomTypeMethods::GetLocalizedName(played));
    _selectedModeDescription->SetText(VessikRoomTypeMethods::GetLocalizedDescription(played));
    _battleButton->SetActive(element.IsAvailable());
    _lockedButton->SetActive(!element.IsAvailable());
    _levelLockText->SetText(FormatText(Translate("GameModes/ModeLock"), element.Level()));
}

VessikRoomType GameModesPanel::ModeToPlay(VessikRoomType chosen) const {
    if (chosen != Mode::TeamDeathMatch) return chosen;
    const bool isBeginner = _playerProfile->Level() < _staticServer->GameData()->FindGameMode(chosen).LevelRequirement;
    return isBeginner ? Mode::BeginnerTdm : chosen;
}

std::optional<VessikRoomType> GameModesPanel::ModeToSearch() const {
    VessikRoomType mode = _selectedType;
    if (mode == Mode::All || mode == Mode::DeathMatch || mode == Mode::TeamDeathMatch || mode == Mode::Mothership ||
        mode == Mode::PathFlight)
        return ModeToPlay(mode);
    bool isKnown = (mode >= Mode::TeamSquad && mode <= Mode::AwpMode) || mode == Mode::InitialTutorial;
    Log::Error((isKnown ? "Unimplemented game mode: " : "Unexpected game mode: ") + EnumToText(mode));
    return std::nullopt;
}

void GameModesPanel::OnClickBattleStart() {
    if (!Shown() || !_playerProfile->CheckReadyForBattle(true)) return;
    std::optional<VessikRoomType> mode = ModeToSearch();
    if (mode) _battleSearch->Start(*mode);
    _analytics->LogStartMatchmaking(mode.value_or(_selectedType), "game_modes");
    if (mode) _stateManager->ChangeState(UiPanel::MainMenu);
}

}  // namespace Corvane::Falvora::UI
