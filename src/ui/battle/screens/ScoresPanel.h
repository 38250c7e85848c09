#pragma once

#include "battle/BattleViewSettings.h"
#include "data/rooms/RoomManager.h"
#include "engine/ui/PointerEvents.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class BattleRewardPanel;
class BattleUiStateManager;
class ScoresPanelColumn;
class UIPopupsManager;

/// During the battle a button that opens the scoreboard. At its end the result screen: the outcome, the final scores,
/// online the rewards, and a countdown after which the player is taken back to the menu.
class ScoresPanel : public UiPanelBehaviour, public IPointerClick {
public:
    using Base = UiPanelBehaviour;

    // Seconds.
    static constexpr float UpdateTime = 1;
    static constexpr float LeaveTime = 30;
    static constexpr float RewardsTime = 10;

    static void Describe(Type<ScoresPanel>& type);
    void Init(PlayerProfile& profile, RoomManager& roomManager, BattleViewSettings& battleViewSettings,
              IProfileManager& profileManager, UIPopupsManager& popups);

    void OnScoreClick();
    void SetScoresClickAvailable(bool value) { _scoreClickAvailable = value; }
    /// Shows or hides the scoreboard; the final one stays.
    void Toggle(bool x);
    /// While the battle goes on.
    bool IsBoardOpen() const { return !_isFinished && _scoresRoot->IsActiveSelf(); }
    /// A tap anywhere on the board closes it.
    void OnPointerClick(const PointerEvent&) override { Toggle(false); }
    void Setup(VessikRoomType roomType);

    // Steps of the result's animation.
    /// Clears the screen of all that belongs to the fight, for good.
    void HidePanelsOnBattleFinish();
    void ShowResults();

    /// The rewards don't come up by themselves any more.
    void DisableAutotoggle() { _autotoggleRoutine.Stop(); }
    void OnLeaveGameClick() { _roomManager->QuitRoom(); }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void StateScoreBoard(bool enableScoreBoard, bool finished);
    void SetupColumns(bool hasSides);
    void OnBattleFinished(const std::shared_ptr<BattleResult>& result);
    void PresentOutcome(BattleOutcome outcome);
    Routine ToggleToRewards();
    void OnRewardTabChanged(bool isOn);
    void CountDown();
    BattleUiStateManager& Screens() const;

    Ref<SceneObject> _scoresRoot, _leaveGroup, _toggleButton, _tablePanel, _resultScreen, _finalBackground,
        _toggleGroup;
    Ref<SceneObject> _celebration;  // unless it is a defeat
    Ref<Text> _statisticsLabel, _leaveTimer, _headerMessage, _resultText;
    Ref<Image> _resultBackground;
    std::vector<Ref<Graphic>> _resultOrnaments;  // in the outcome's colour, too
    Ref<Rect> _board;                            // as high as its rows need
    float _emptyBoardHeight = 0, _rowHeight = 0;
    Ref<Kite::Toggle> _rewardTabToggle;
    Ref<BattleRewardPanel> _rewardsPanel;
    Ref<AudioSource> _audioSource;
    std::shared_ptr<SoundClip> _victorySound, _defeatSound;
    std::vector<ScoresPanelColumn*> _columnsList;  // the player's side first

    PlayerProfile* _profile = nullptr;
    RoomManager* _roomManager = nullptr;
    BattleViewSettings* _battleViewSettings = nullptr;
    IProfileManager* _profileManager = nullptr;
    UIPopupsManager* _popups = nullptr;

    float _updateTime = 0;
    RoutineHandle _autotoggleRoutine;
    float _battleFinishTimeStamp = 0;
    bool _isFinished = false, _isScreenCleared = false;
    bool _waitTimer = false;
    bool _scoreClickAvailable = true;
};

}  // namespace Corvane::Falvora::UI
