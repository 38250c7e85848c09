#pragma once

#include <vector>

#include "engine/graphics/DrawList2D.h"
#include "engine/ui/Rect.h"

namespace Kite {

/// The surface on which an interface is drawn: the objects below it, each over its
/// elder siblings and its parent. By default it covers the screen, one unit a
/// pixel. With a reference size it is enlarged until just that much, or a little
/// more to one side, fits on the screen. In the world it lies where its object is.
class Canvas final : public Component {
public:
    static void Describe(Type<Canvas>& type);

    Vector2 referenceSize{0};  // 0: that of the screen
    bool isInWorld = false;
    bool isCentered = false;  // world positions on it count from the middle of the screen, not from its corner
    int order = 0;            // higher ones lie on top
    /// On screens longer than 2:1, which have a notch at one end, its rectangle keeps so many units off both ends.
    float notchMargin = 0;

    /// The screen pixel at which its world positions begin.
    Vector2 Origin() const { return _origin; }
    /// Screen pixels for one unit.
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    Vector2 ScreenSize() const { return _screenSize; }
    /// What is left free at each end now.
    float SideMargin() const { return _sideMargin; }
    Rect& GetRect() const { return Rect::Of(Object()); }

    /// Adapts to the screen, works out layouts and draws anew, but only if something has changed.
    void Refresh(Vector2 screenSize);
    const DrawList2D& Picture() const { return _list; }
    /// How often it had to be drawn anew.
    int RedrawCount() const { return _redraws; }

    /// The topmost object that a finger meets there.
    SceneObject* HitAt(Vector2 screenPoint);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    /// A rectangle's place on the canvas, without depth; its shapes count from the corner.
    struct Place {
        Vector2 right, up, corner;
        Vector2 operator()(Vector2 point) const { return corner + right * point.x + up * point.y; }
        Box2D Around(const Box2D& box) const;
    };
    struct Open {  // a mask that is in force
        std::uint32_t firstIndex, indexCount;
        const Texture* texture;
        bool isAlphaOnly;
    };

    void FitToScreen(Vector2 screenSize);
    /// Every scale has letters of its own, which are kept. While somebody drags the window's edge, near ones will do.
    void ChooseShapeScale();
    std::uint64_t Fingerprint();
    void Draw(SceneObject& object, float alpha, const Box2D& visible);
    Place PlaceOf(const Rect& rect) const;
    void DrawGraphic(Graphic& graphic, const Place& place, float alpha, const Box2D& visible);
    void OpenMask(Graphic* graphic, const Place& place, Vector2 size);
    void AddCommand(DrawList2D::Command::Kind kind, const Open& mask);
    void AddTriangles(const DrawList2D& shape, const Place& place, Color shade, float alpha);
    void Append(const DrawList2D& shape, const Place& place, Color shade, float alpha);

    DrawList2D _list;
    std::vector<Open> _masks;
    Matrix4 _fromWorld{1};
    std::uint64_t _drawn = 0;  // the fingerprint of what the list shows
    float _pixelsPerUnit = 1, _sideMargin = 0;
    float _shapeScale = 0;  // the pixels for one unit for which shapes are made
    float _lastScale = 0, _scaledAt = 0;
    Vector2 _screenSize{0};
    Vector2 _origin{0};
    int _redraws = 0;
};

}  // namespace Kite
