#include "core/scene/ScreenItemViewRotator.h"

#include "core/extensions/SceneExtensions.h"
#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"
#include "engine/ui/UserInterface.h"

namespace Corvane::Falvora {

ScreenItemViewRotator::ScreenItemViewRotator(float rotationSpeed, float defaultRotationSpeed)
    : _rotationSpeed(rotationSpeed), _defaultSpeed(defaultRotationSpeed, 0, 0) {
    constexpr float UsualDotsPerInch = 240;
    float dotsPerInch = World::Need<IDevice>().DotsPerInch();
    _dpiFactor = dotsPerInch == 0 ? 1 : dotsPerInch / UsualDotsPerInch;
}

void ScreenItemViewRotator::Rotate(SceneObject& transform) {
    World::Need<IDevice>().IsMobile() ? StepTouch() : StepMouse();
    _avgSpeed = ClampLength(_avgSpeed, 1);
    transform.SetRotation(FromAxisDegrees(Axis::Up, _rotationSpeed * _avgSpeed.x) * transform.Rotation());
}

void ScreenItemViewRotator::StepTouch() {
    auto& touches = ControlExtensions::Touches();
    IsRectangleTouched = touches.size() == 1;
    if (IsRectangleTouched && touches[0].phase == TouchPhase::Moved) {
        Drag(Vector3(touches[0].movement / -10.0f, 0) * _dpiFactor);
    } else {
        Settle();
    }
}

void ScreenItemViewRotator::StepMouse() {
    Input& input = Input::Current();
    IsRectangleTouched = input.IsHeld(MouseButton::Left);
    if (IsRectangleTouched) {
        Drag({-input.Axis("Mouse X"), input.Axis("Mouse Y"), 0});
    } else {
        Settle();
    }
}

void ScreenItemViewRotator::Drag(const Vector3& target) {
    _avgSpeed = SmoothDamp(_avgSpeed, target, _avgSpeedRef, 0.1f, Time::Delta());
}

void ScreenItemViewRotator::Settle() {
    _avgSpeed = SmoothDamp(_avgSpeed, _defaultSpeed, _avgSpeedRef, 0.2f, Time::Delta());
}

Vector2 ScreenItemViewRotator::GetMouseAxis(float sensitivityX, float sensitivityY) const {
    Input& input = Input::Current();
    Vector2 sensitivity(sensitivityX, sensitivityY);
    Vector2 axis(input.Axis("Mouse X"), input.Axis("Mouse Y"));
    if (axis == Vector2(0)) return ClampLength(MouseFakeAxis, 1) * sensitivity * 1.7f;
    return axis * sensitivity;
}

bool ScreenItemViewRotator::IsTouchUnderUi() {
    PointerSystem& pointers = UserInterface::Of(World::Current()).pointers;
    return pointers.Selected() || pointers.IsOverInterface();
}

}  // namespace Corvane::Falvora
