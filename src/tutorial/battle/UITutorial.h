#pragma once

#include <string>
#include <vector>

#include "data/VessikRoomType.h"
#include "tutorial/battle/DialogBox.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::Tutorial {

/// What the lessons lay over the battle: how to move the stick or the device, a frame around a place in the world or
/// around the scores, the mission, and the instructor's words.
class UITutorial : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;

    static void Describe(Type<UITutorial>& type);
    void Init(PlayerCamera& playerCamera);

    /// The player steers by tilting, and his device can tell that.
    static bool IsGyroActive();

    /// Without hint, highlight or mission.
    void Show(bool animated) override;

    // One at a time; for the stick they play where it is.
    void ShowTurnRightAnimation() { ShowAnimation(*_rightArrows, *_rightSwipe, "RightJoystickAligner"); }
    void ShowTurnLeftAnimation() { ShowAnimation(*_leftArrows, *_leftSwipe, "LeftJoystickAligner"); }
    void ShowFlyUpAnimation() { ShowAnimation(*_upArrows, *_upSwipe, "UpJoystickAligner"); }
    void ShowFlyDownAnimation() { ShowAnimation(*_downArrows, *_downSwipe, "DownJoystickAligner"); }
    void HideAnimations();

    /// The frame stays on that point of the world.
    void SetHighlightActive(bool active, Vector3 highlightPosition);
    void SetRoundInfoHighlightActive(bool active) { _roundInfoHighlight->SetActive(active); }
    void ShowTaskInfo(VessikRoomType roomType, int countToWin);
    void HideTaskInfo() { _taskInfoContainer->SetActive(false); }
    void ShowMarkersTutorial(bool isShown) { _markerTutorial->SetActive(isShown); }
    void ShowAutopilot(bool isShown) { _autopilot->SetActive(isShown); }

    /// There are two places; a third box pushes the oldest out. Without a portrait it is the instructor's.
    void ShowDialog(const std::string& text, DialogBoxType typeOfBox, const SpriteRef& sprite);
    void ClearDialog();
    /// Calls back when the box has arrived, or is gone.
    void SmoothlyMoveBoxes(DialogBox& box, Vector3 position, Callback<> callback);

    void OnLateFrame() override;

private:
    void ShowAnimation(SceneObject& tiltHint, SceneObject& stickHint, std::string_view alignerName);
    Routine MoveBox(Ref<DialogBox> box, Vector3 position, Callback<> callback);

    Ref<DialogBox> _leftBox, _rightBox;  // to be copied; they also mark the first and the second place
    Ref<SceneObject> _markerTutorial, _autopilot, _roundInfoHighlight, _taskInfoContainer;
    Ref<SceneObject> _rightSwipe, _leftSwipe, _upSwipe, _downSwipe;
    Ref<SceneObject> _rightArrows, _leftArrows, _upArrows, _downArrows;
    std::vector<Ref<SceneObject>> _alignPoints;
    Ref<Rect> _highlight;
    Ref<Text> _taskInfoDescription;

    Ref<PlayerCamera> _playerCamera;
    std::vector<Ref<DialogBox>> showedBoxes;  // the oldest first
    int _countOfCreate = 0;
    bool _highlightActive = false;
    Vector3 _highlightPosition{0};
};

}  // namespace Corvane::Falvora::Tutorial
