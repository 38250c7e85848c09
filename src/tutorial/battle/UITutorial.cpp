#include "tutorial/battle/UITutorial.h"

#include "core/scene/SceneObjectUtils.h"
#include "core/scene/SceneUtility.h"
#include "core/settings/ControlSettings.h"
#include "data/DisplayTexts.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rect.h"
#include "engine/ui/Text.h"
#include "presentation/camera/PlayerCamera.h"
#include "ui/battle/controls/InputHandler.h"

namespace Corvane::Falvora::Tutorial {

void UITutorial::Describe(Type<UITutorial>& type) {
    using Self = UITutorial;
    type.Fields<&Self::_leftBox, &Self::_rightBox, &Self::_markerTutorial, &Self::_autopilot>();
    type.Fields<&Self::_rightSwipe, &Self::_leftSwipe, &Self::_upSwipe, &Self::_downSwipe, &Self::_alignPoints>();
    type.Fields<&Self::_rightArrows, &Self::_leftArrows, &Self::_upArrows, &Self::_downArrows>();
    type.Fields<&Self::_highlight, &Self::_roundInfoHighlight, &Self::_taskInfoContainer,
                &Self::_taskInfoDescription>();
    type.Operations<&Self::ShowMarkersTutorial, &Self::ShowAutopilot, &Self::ClearDialog>();
}

void UITutorial::Init(PlayerCamera& playerCamera) {
    _playerCamera = &playerCamera;
}

void UITutorial::Show(bool animated) {
    Base::Show(animated);
    HideTaskInfo();
    SetHighlightActive(false, Vector3(0));
    HideAnimations();
}

void UITutorial::ShowTaskInfo(VessikRoomType roomType, int countToWin) {
    _taskInfoContainer->SetActive(true);
    _taskInfoDescription->SetText(Utility::GetMissionObjectiveDescription(roomType, countToWin));
}

// ---- how to steer ----

bool UITutorial::IsGyroActive() {
    return ControlSettings::GetSettingValue(ControlSettingType::GyroControl) == 1 &&
           Input::Current().DeviceTilt().hasAccelerometer;
}

void UITutorial::ShowAnimation(SceneObject& tiltHint, SceneObject& stickHint, std::string_view alignerName) {
    HideAnimations();
    if (IsGyroActive()) return tiltHint.SetActive(true);
    stickHint.SetActive(true);
    if (!InputHandler::Instance) return;
    for (auto& point : _alignPoints)
        if (point->Name() == alignerName) point->SetPosition(InputHandler::Instance->Background()->Position());
}

void UITutorial::HideAnimations() {
    for (auto& hint :
         {_rightSwipe, _leftSwipe, _upSwipe, _downSwipe, _rightArrows, _leftArrows, _upArrows, _downArrows})
        hint->SetActive(false);
}

// ---- the frame ----

void UITutorial::SetHighlightActive(bool active, Vector3 highlightPosition) {
    _highlightActive = active;
    _highlightPosition = highlightPosition;
}

/// After the camera has moved. What lies behind it would be mirrored into the picture, and gets no frame.
void UITutorial::OnLateFrame() {
    const Camera* camera = _highlightActive ? _playerCamera->PlaneCamera() : nullptr;
    const Vector3 place =
        camera ? Utility::WorldToCanvasPosition(*_highlight->ParentRect(), *camera, _highlightPosition) : Vector3(0);
    SceneObjectUtils::SetActiveFast(&_highlight->Object(), place.z > 0);
    if (camera) _highlight->SetAnchoredPosition(Vector2(place));
}

// ---- dialog boxes ----

void UITutorial::ShowDialog(const std::string& text, DialogBoxType typeOfBox, const SpriteRef& sprite) {
    constexpr std::size_t Places = 2;
    const SceneObject &firstPlace = _leftBox->Object(), &secondPlace = _rightBox->Object();
    if (showedBoxes.size() >= Places) {
        showedBoxes.front()->Object().Destroy();
        showedBoxes.erase(showedBoxes.begin());
        showedBoxes.front()->Object().SetPosition(firstPlace.Position());
    }
    const SceneObject& original = typeOfBox == DialogBoxType::Left ? firstPlace : secondPlace;
    SceneObject& box = SceneObjectUtils::CreateElement(*firstPlace.Parent(), original);
    box.SetPose((showedBoxes.empty() ? firstPlace : secondPlace).Position(), firstPlace.Rotation());
    showedBoxes.emplace_back(box.Get<DialogBox>())->Init(text, sprite, _countOfCreate++);
}

void UITutorial::ClearDialog() {
    StopRoutines();
    for (auto& box : showedBoxes) box->Object().Destroy();
    showedBoxes.clear();
}

void UITutorial::SmoothlyMoveBoxes(DialogBox& box, Vector3 position, Callback<> callback) {
    StartRoutine(MoveBox(&box, position, std::move(callback)));
}

Routine UITutorial::MoveBox(Ref<DialogBox> box, Vector3 position, Callback<> callback) {
    constexpr float Speed = 0.9f;  // of the way in a real second
    constexpr float Near = 0.01f;  // pixels
    for (float progress = 0; box && Distance(box->Object().Position(), position) > Near;
         progress += Time::UnscaledDelta() * Speed) {
        box->Object().SetPosition(Lerp(box->Object().Position(), position, std::min(progress, 1.0f)));
        co_await NextFrame();
    }
    callback();
}

}  // namespace Corvane::Falvora::Tutorial
