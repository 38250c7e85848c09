#pragma once

#include "data/StaticGameData.h"
#include "data/profile/PlayerProfile.h"
#include "ui/framework/GameModeViewSettings.h"

namespace Corvane::Falvora::UI {

class GameModesPanel;

/// The card of one game mode. The chosen one shows only its art and its level; its panel tells the rest.
class UIGameModeElement : public Component {
public:
    static void Describe(Type<UIGameModeElement>& type);
    void Init(GameModeViewSettings& gameModeViewSettings, PlayerProfile& playerProfile);

    void Initialize(const GameModeSettings& settings);
    VessikRoomType GameMode() const { return _modeSettings.GameMode; }
    /// That it takes, as the player is told.
    int Level() const { return _modeSettings.RequiredLevel; }
    /// Team deathmatch always is: beginners get their own kind of it.
    bool IsAvailable() const;

    void SetSelected();
    /// Its toggle has changed.
    void SetSelectionValue();

    void OnValidate() override;
    void OnEnable() override;

private:
    Ref<Text> _gameModeName, _gameModeDescription, _levelText;
    Ref<Image> _modeIcon, _modeArt;
    Ref<GameModesPanel> _gameModesPanel;
    Ref<Toggle> _toggle;
    Ref<SceneObject> _unselected, _unavailable;

    GameModeViewSettings* _gameModeViewSettings = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    GameModeSettings _modeSettings;
};

}  // namespace Corvane::Falvora::UI
