#pragma once

#include <span>

#include "engine/graphics/DrawList2D.h"
#include "engine/ui/Box2D.h"
#include "engine/ui/Sprite.h"

namespace Kite {

/// How a plain panel is painted when it has no picture.
struct PanelLook {
    Color top, bottom;  // from one to the other
    float radius = 0;   // of the corners
    float borderWidth = 0;
    Color border{1, 1, 1, 0};
    bool operator==(const PanelLook&) const = default;
};

enum class FillWay { Horizontal, Vertical, Radial };

/// How much of a picture shows, as for a health bar or a cooldown.
struct FillPart {
    FillWay way = FillWay::Horizontal;
    float amount = 1;
    int origin = 0;  // horizontal: left, right; vertical: bottom, top; radial: bottom, right, top, left
    bool isClockwise = true;
    bool operator==(const FillPart&) const = default;
};

/// Adds shapes to a draw list. Curved and slanted edges fade over one pixel, so they
/// are smooth without help from the renderer.
class Shapes2D {
public:
    explicit Shapes2D(DrawList2D& list, float pixelsPerUnit = 1) : _list(list), _pixel(1 / pixelsPerUnit) {}

    void Plain(const Box2D& box, Color color);
    void Panel(const Box2D& box, const PanelLook& look);
    void Picture(const Box2D& box, const Texture& texture, Vector2 uvMin, Vector2 uvMax, Color color,
                 bool isAlphaOnly = false);

    void Simple(const Box2D& box, const Sprite& sprite, Color color);
    void Sliced(const Box2D& box, const Sprite& sprite, Color color);
    /// Without a sprite: a part of a plain panel.
    void Filled(const Box2D& box, const Sprite* sprite, const FillPart& part, const PanelLook& look, Color color);

    /// A disc, or a ring if it has a thickness. Angles in degrees, clockwise from the top.
    void Circle(Vector2 center, Vector2 radius, float thickness, Color color, float from = 0, float sweep = 360);
    void Line(std::span<const Vector2> points, float width, Color color);

    static std::uint32_t Pack(Color color);

private:
    DrawList2D::Command& Begin(const Texture* texture, bool isAlphaOnly);
    std::uint32_t Add(Vector2 position, Vector2 uv, std::uint32_t rgba);
    std::uint32_t AddPlain(Vector2 position, Color color);
    void Triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    void Quad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);
    void Pie(const Box2D& box, const Texture* texture, Vector2 uvMin, Vector2 uvMax, const FillPart& part, Color color);

    DrawList2D& _list;
    float _pixel;  // in units of the list
};

}  // namespace Kite
