#pragma once

#include "ui/framework/UiPanelBehaviour.h"
#include "ui/menu/hub/BattleSearch.h"
#include "ui/menu/hub/UIGameModeElement.h"

namespace Corvane::Falvora::UI {

/// The player chooses a game mode from its cards and starts to search for such a battle; he waits for it on the hub.
class GameModesPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<GameModesPanel>& type);
    void Init(BattleSearch& battleSearch, PlayerProfile& playerProfile, IStaticDataAccessor& staticServer,
              GameModeViewSettings& gameModeViewSettings, AnalyticsService& analytics);

    /// The player has reached the mode's level, and hasn't been here since.
    static bool IsNewMode(const GameModeSettings& mode, const PlayerProfile& player);

    /// Beginners have team deathmatches of their own.
    VessikRoomType ModeToPlay(VessikRoomType chosen) const;
    void ChangeGameMode(UIGameModeElement& element);
    void OnClickBattleStart();

    void Show(bool animated) override;
    void OnCreate() override;

private:
    void SetupGameModes(const StaticGameData& data);
    void MarkModesAsSeen() const;
    /// None, and an error in the log, for a mode that can't be played.
    std::optional<VessikRoomType> ModeToSearch() const;

    Ref<UIGameModeElement> _gameModeElement;
    Ref<SceneObject> _gameModesContainer;
    Ref<Image> _selectedModeItem;
    Ref<Text> _selectedModeName, _selectedModeDescription, _levelLockText;
    Ref<SceneObject> _battleButton, _lockedButton;

    BattleSearch* _battleSearch = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    IStaticDataAccessor* _staticServer = nullptr;
    GameModeViewSettings* _gameModeViewSettings = nullptr;
    AnalyticsService* _analytics = nullptr;
    VessikRoomType _selectedType = VessikRoomType::All;
    Ref<UIGameModeElement> _lastActiveElement;
};

}  // namespace Corvane::Falvora::UI
