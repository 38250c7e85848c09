#include "ui/battle/awareness/HudProjection.h"

#include <glm/common.hpp>

#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rect.h"
#include "presentation/camera/PlayerCamera.h"

namespace Corvane::Falvora::UI {

void HudPlace::KeepOutOf(const Box2D& box) {
    if (isOnScreen) return;
    float enters = 0, leaves = 1;  // shares of the way from the middle
    for (int axis : {0, 1}) {
        const float way = position[axis] == 0 ? std::numeric_limits<float>::epsilon() : position[axis];
        const float atMin = box.min[axis] / way, atMax = box.max[axis] / way;
        enters = std::max(enters, std::min(atMin, atMax));
        leaves = std::min(leaves, std::max(atMin, atMax));
    }
    if (enters < leaves) position *= enters;
}

HudProjection::HudProjection(const PlayerCamera& camera, const Component& shown, Middle middle)
    : HudProjection(Ref(camera.PlaneCamera())->View(), *Ref(shown.Object().GetAbove<Canvas>()), middle) {}

HudProjection::HudProjection(const CameraView& view, const Canvas& canvas, Middle middle)
    : HudProjection(view, canvas.ScreenSize(), canvas.PixelsPerUnit(), middle) {
    _sideMargin = canvas.SideMargin();
}

HudProjection::HudProjection(const CameraView& view, Vector2 screenSize, float pixelsPerUnit, Middle middle)
    : _view(view), _size(screenSize / pixelsPerUnit) {
    _view.aspect = screenSize.x / screenSize.y;
    if (middle == Middle::WholePixel) _shift = glm::fract(screenSize / 2.0f) / pixelsPerUnit;
}

Vector3 HudProjection::ToCanvas(const Vector3& point) const {
    const Vector3 seen = _view.WorldToViewport(point);
    return {(Vector2(seen) - 0.5f) * _size + _shift, seen.z};
}

float HudProjection::Reach(float angle) const {
    return std::tan(angle) / std::tan(_view.fieldOfView / 2 / DegreesPerRadian) * _size.y / 2;
}

void HudProjection::ShowIfAhead(Rect& mark, const Vector3& onCanvas) {
    mark.SetEffect(Vector2(0), onCanvas.z >= 0 ? 1 : 0);
}

HudPlace HudProjection::Place(const Vector3& point, float width, Vector2 area) const {
    const Vector3 seen = ToCanvas(point);
    const float distance = Distance(point, _view.position);
    const Vector2 room = area / 2.0f - (BORDER + width / 2);
    const bool isBehind = seen.z < 0;

    Vector2 way = Vector2(seen) * (area / _size);
    if (!isBehind && std::fabs(way.x) <= room.x && std::fabs(way.y) <= room.y)
        return {.position = Vector2(seen), .distance = distance};

    if (isBehind) way = way == Vector2(0) ? Vector2(0, -1) : -way;
    const float beyond = std::max(std::fabs(way.x) / room.x, std::fabs(way.y) / room.y);
    return {way / beyond, std::atan2(way.y, way.x), false, distance};
}

}  // namespace Corvane::Falvora::UI
