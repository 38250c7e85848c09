#pragma once

#include "core/Namespaces.h"
#include "engine/graphics/CameraView.h"
#include "engine/ui/Box2D.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Where the display points at something: over it, or at the edge if it is out of sight.
struct HudPlace {
    Vector2 position{0};   // from the middle of the canvas
    float angle = Pi / 2;  // at the edge: the way to it, counted from the right; else up
    bool isOnScreen = true;
    float distance = 0;  // from the camera

    /// At the edge it moves towards the middle, until nothing of the box lies between the two.
    void KeepOutOf(const Box2D& box);
};

/// The one place where points of the world become places on the display. All that it gives is in canvas units, from
/// the middle, whatever the screen's size. Make one in `OnLateFrame`, when the camera has moved.
class HudProjection {
public:
    static constexpr float BORDER = 10;  // stays free along the edges
    /// Where the middle of a screen of an odd size lies: within a pixel, or at its beginning.
    enum class Middle { Exact, WholePixel };

    /// `shown` is any component on the canvas.
    HudProjection(const PlayerCamera& camera, const Component& shown, Middle middle = Middle::Exact);
    HudProjection(const CameraView& view, Vector2 screenSize, float pixelsPerUnit, Middle middle = Middle::Exact);

    /// z is the depth: negative behind the camera, where x and y come out mirrored.
    Vector3 ToCanvas(const Vector3& point) const;
    /// From the middle to what is so many radians off it.
    float Reach(float angle) const;
    /// Hides the mark of what lies behind the camera, which else would stand mirrored in the middle of the view.
    static void ShowIfAhead(Rect& mark, const Vector3& onCanvas);

    /// For a sign of that width.
    HudPlace Place(const Vector3& point, float width) const {
        return Place(point, width, _size - 2.0f * _shift - Vector2(2 * _sideMargin, 0));
    }
    /// What is out of sight stands at the edge of an area around the middle.
    HudPlace Place(const Vector3& point, float width, Vector2 area) const;

    const CameraView& View() const { return _view; }

private:
    HudProjection(const CameraView& view, const Canvas& canvas, Middle middle);

    CameraView _view;
    Vector2 _size, _shift{0};
    float _sideMargin = 0;  // of the canvas
};

}  // namespace Corvane::Falvora::UI
