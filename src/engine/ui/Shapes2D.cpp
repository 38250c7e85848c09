#include "engine/ui/Shapes2D.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/ui/GlyphAtlas.h"

namespace Kite {

namespace {

constexpr Color Faded(Color color) {
    return {color.r, color.g, color.b, 0};
}

Color Mixed(Color a, Color b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

constexpr int MostCornerSteps = 12;

int CornerSteps(float radiusInPixels) {
    if (radiusInPixels <= 0) return 0;
    return std::clamp(int(std::sqrt(radiusInPixels) * 1.5f) + 1, 2, MostCornerSteps);
}

/// The rim of a box with round corners, counterclockwise from the lower left one.
void RoundedRim(std::vector<Vector2>& rim, const Box2D& box, float radius, int steps) {
    rim.clear();
    const Vector2 corners[] = {box.min, {box.max.x, box.min.y}, box.max, {box.min.x, box.max.y}};
    const Vector2 inwards[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    for (int corner = 0; corner < 4; ++corner) {
        Vector2 center = corners[corner] + inwards[corner] * radius;
        for (int step = 0; step <= steps; ++step) {
            float turn = steps > 0 ? float(step) / float(steps) : 0;
            float angle = Pi * (1.0f + 0.5f * (float(corner) + turn));
            rim.push_back(center + Vector2(std::cos(angle), std::sin(angle)) * radius);
        }
    }
}

}  // namespace

std::uint32_t Shapes2D::Pack(Color color) {
    auto byte = [](float part) { return std::uint32_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

DrawList2D::Command& Shapes2D::Begin(const Texture* texture, bool isAlphaOnly) {
    using Kind = DrawList2D::Command::Kind;
    if (!texture) {
        texture = GlyphAtlas::Shared().WhitePage();
        isAlphaOnly = true;
    }
    if (!_list.commands.empty()) {
        auto& last = _list.commands.back();
        if (last.kind == Kind::Draw && last.texture == texture && last.isAlphaOnly == isAlphaOnly) return last;
    }
    return _list.commands.emplace_back(
        DrawList2D::Command{Kind::Draw, texture, isAlphaOnly, std::uint32_t(_list.indices.size()), 0});
}

std::uint32_t Shapes2D::Add(Vector2 position, Vector2 uv, std::uint32_t rgba) {
    _list.vertices.push_back({position, uv, rgba});
    return std::uint32_t(_list.vertices.size() - 1);
}

std::uint32_t Shapes2D::AddPlain(Vector2 position, Color color) {
    return Add(position, GlyphAtlas::Shared().WhiteSpot(), Pack(color));
}

void Shapes2D::Triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    _list.indices.insert(_list.indices.end(), {a, b, c});
    _list.commands.back().indexCount += 3;
}

void Shapes2D::Quad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    _list.indices.insert(_list.indices.end(), {a, b, c, a, c, d});
    _list.commands.back().indexCount += 6;
}

void Shapes2D::Plain(const Box2D& box, Color color) {
    Vector2 spot = GlyphAtlas::Shared().WhiteSpot();
    Picture(box, *GlyphAtlas::Shared().WhitePage(), spot, spot, color, true);
}

void Shapes2D::Picture(const Box2D& box, const Texture& texture, Vector2 uvMin, Vector2 uvMax, Color color,
                       bool isAlphaOnly) {
    Begin(&texture, isAlphaOnly);
    std::uint32_t rgba = Pack(color);
    std::uint32_t first = Add(box.min, {uvMin.x, uvMax.y}, rgba);
    Add({box.max.x, box.min.y}, uvMax, rgba);
    Add(box.max, {uvMax.x, uvMin.y}, rgba);
    Add({box.min.x, box.max.y}, uvMin, rgba);
    Quad(first, first + 1, first + 2, first + 3);
}

void Shapes2D::Panel(const Box2D& box, const PanelLook& look) {
    float radius = std::clamp(look.radius, 0.0f, std::max(0.0f, std::min(box.Width(), box.Height()) / 2));
    bool hasBorder = look.borderWidth > 0 && look.border.a > 0;
    if (radius == 0 && !hasBorder && look.top == look.bottom) return Plain(box, look.top);

    Begin(nullptr, true);
    static std::vector<Vector2> rim;
    int steps = CornerSteps(radius / _pixel);
    auto colorAt = [&](float y) {
        return Mixed(look.bottom, look.top, std::clamp((y - box.min.y) / box.Height(), 0.0f, 1.0f));
    };
    /// Adds a rim that lies so far inside the box, and gives its first corner.
    auto addRim = [&](float inset, auto&& color) {
        RoundedRim(rim, box.Shrunk(inset), radius > 0 ? std::max(radius - inset, 0.0f) : 0, steps);
        auto first = std::uint32_t(_list.vertices.size());
        for (Vector2 point : rim) AddPlain(point, color(point.y));
        return first;
    };
    auto join = [&](std::uint32_t outer, std::uint32_t inner) {
        auto count = std::uint32_t(rim.size());
        for (std::uint32_t i = 0; i < count; ++i) {
            std::uint32_t next = (i + 1) % count;
            Quad(outer + i, outer + next, inner + next, inner + i);
        }
    };
    auto faded = [&](float y) { return Faded(colorAt(y)); };
    float half = _pixel / 2;

    float fillInset = hasBorder ? look.borderWidth : 0;
    if (look.top.a > 0 || look.bottom.a > 0) {
        // Straight upright edges on whole pixels are sharp already: only curves need to fade.
        std::uint32_t inner = addRim(fillInset + (steps > 0 ? half : 0), colorAt);
        std::uint32_t center = AddPlain(box.Center(), colorAt(box.Center().y));
        auto count = std::uint32_t(rim.size());
        for (std::uint32_t i = 0; i < count; ++i) Triangle(center, inner + i, inner + (i + 1) % count);
        if (steps > 0) join(addRim(fillInset - half, faded), inner);
    }
    if (!hasBorder) return;

    auto border = [&](float) { return look.border; };
    auto noBorder = [&](float) { return Faded(look.border); };
    float soft = steps > 0 ? half : 0;
    std::uint32_t outer = addRim(soft, border);
    std::uint32_t inner = addRim(std::max(look.borderWidth - soft, soft), border);
    join(outer, inner);
    if (steps == 0) return;
    join(addRim(-half, noBorder), outer);
    join(inner, addRim(look.borderWidth + half, noBorder));
}

void Shapes2D::Simple(const Box2D& box, const Sprite& sprite, Color color) {
    Vector2 texture(sprite.texture->Width(), sprite.texture->Height());
    Picture(box, *sprite.texture, sprite.partMin / texture, sprite.partMax / texture, color);
}

void Shapes2D::Sliced(const Box2D& box, const Sprite& sprite, Color color) {
    if (sprite.border.IsEmpty()) return Simple(box, sprite, color);

    const Sides& border = sprite.border;
    Vector2 texture(sprite.texture->Width(), sprite.texture->Height());
    float fitX = std::min(1.0f, box.Width() / std::max(border.left + border.right, 1e-3f));
    float fitY = std::min(1.0f, box.Height() / std::max(border.bottom + border.top, 1e-3f));
    const float xs[] = {box.min.x, box.min.x + border.left * fitX, box.max.x - border.right * fitX, box.max.x};
    const float ys[] = {box.min.y, box.min.y + border.bottom * fitY, box.max.y - border.top * fitY, box.max.y};
    float pixels = sprite.pixelsPerUnit;
    const float us[] = {sprite.partMin.x, sprite.partMin.x + border.left * pixels,
                        sprite.partMax.x - border.right * pixels, sprite.partMax.x};
    const float vs[] = {sprite.partMax.y, sprite.partMax.y - border.bottom * pixels,
                        sprite.partMin.y + border.top * pixels, sprite.partMin.y};

    Begin(sprite.texture.get(), false);
    std::uint32_t rgba = Pack(color);
    auto first = std::uint32_t(_list.vertices.size());
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            Add({xs[column], ys[row]}, Vector2(us[column], vs[row]) / texture, rgba);
        }
    }
    for (std::uint32_t row = 0; row < 3; ++row) {
        for (std::uint32_t column = 0; column < 3; ++column) {
            std::uint32_t corner = first + row * 4 + column;
            Quad(corner, corner + 1, corner + 5, corner + 4);
        }
    }
}

void Shapes2D::Filled(const Box2D& box, const Sprite* sprite, const FillPart& part, const PanelLook& look,
                      Color color) {
    float amount = std::isfinite(part.amount) ? std::clamp(part.amount, 0.0f, 1.0f) : 0;
    if (amount <= 0) return;

    Vector2 uvMin(0), uvMax(0);
    if (sprite) {
        Vector2 texture(sprite->texture->Width(), sprite->texture->Height());
        uvMin = sprite->partMin / texture;
        uvMax = sprite->partMax / texture;
    }
    if (part.way == FillWay::Radial) {
        FillPart shown = part;
        shown.amount = amount;
        return Pie(box, sprite ? sprite->texture.get() : nullptr, uvMin, uvMax, shown, color);
    }

    Box2D shown = box;
    int axis = part.way == FillWay::Horizontal ? 0 : 1;
    float cut = box.Size()[axis] * (1 - amount);
    (part.origin == 0 ? shown.max[axis] -= cut : shown.min[axis] += cut);
    if (!sprite) return Panel(shown, look);

    // Rows of a texture run down: cutting the top of the box cuts the smaller v.
    float uvCut = (uvMax[axis] - uvMin[axis]) * (1 - amount);
    bool cutsUvMax = (part.origin == 0) == (axis == 0);
    (cutsUvMax ? uvMax[axis] -= uvCut : uvMin[axis] += uvCut);
    Picture(shown, *sprite->texture, uvMin, uvMax, color);
}

void Shapes2D::Pie(const Box2D& box, const Texture* texture, Vector2 uvMin, Vector2 uvMax, const FillPart& part,
                   Color color) {
    Begin(texture, !texture);
    std::uint32_t rgba = Pack(color);
    Vector2 half = box.Size() * 0.5f;
    auto add = [&](Vector2 direction) {  // from -1 to 1 in both directions
        Vector2 at = direction * 0.5f + Vector2(0.5f);
        Vector2 uv = texture ? Vector2(uvMin.x + (uvMax.x - uvMin.x) * at.x, uvMax.y - (uvMax.y - uvMin.y) * at.y)
                             : GlyphAtlas::Shared().WhiteSpot();
        return Add(box.Center() + direction * half, uv, rgba);
    };
    // Angles count quarter turns from the origin's side; corners lie at the odd halves.
    const float originAngles[] = {-Pi / 2, 0, Pi / 2, Pi};
    float start = originAngles[std::clamp(part.origin, 0, 3)], sense = part.isClockwise ? -1.0f : 1.0f;
    auto toRim = [&](float turn) {
        float angle = start + sense * turn * Pi / 2;
        Vector2 direction(std::cos(angle), std::sin(angle));
        return direction / std::max(std::abs(direction.x), std::abs(direction.y));
    };

    std::uint32_t center = add(Vector2(0)), previous = add(toRim(0));
    float end = part.amount * 4;
    for (float corner = 0.5f; corner < end; corner += 1) {
        std::uint32_t next = add(toRim(corner));
        Triangle(center, previous, next);
        previous = next;
    }
    Triangle(center, previous, add(toRim(end)));
}

void Shapes2D::Circle(Vector2 center, Vector2 radius, float thickness, Color color, float from, float sweep) {
    sweep = std::clamp(std::isfinite(sweep) ? sweep : 0.0f, -360.0f, 360.0f);
    float largest = std::max(radius.x, radius.y);
    if (sweep == 0 || largest <= 0) return;

    Begin(nullptr, true);
    int steps = std::clamp(int(std::sqrt(largest / _pixel) * 6 * std::abs(sweep) / 360) + 1, 4, 128);
    float half = _pixel / 2;
    bool isDisc = thickness <= 0 || thickness >= std::min(radius.x, radius.y);
    // From the outside to the inside: faded, full, and for a ring full and faded again.
    const std::array<float, 4> insets = {-half, half, thickness - half, thickness + half};
    std::uint32_t rings = isDisc ? 2 : 4;
    std::uint32_t middle = isDisc ? AddPlain(center, color) : 0;
    auto first = std::uint32_t(_list.vertices.size());
    for (int step = 0; step <= steps; ++step) {
        float angle = (from + sweep * float(step) / float(steps)) / DegreesPerRadian;
        Vector2 direction(std::sin(angle), std::cos(angle));
        for (std::uint32_t ring = 0; ring < rings; ++ring) {
            Vector2 reach = glm::max(radius - Vector2(insets[ring]), Vector2(0));
            AddPlain(center + direction * reach, ring == 0 || ring == 3 ? Faded(color) : color);
        }
    }
    for (std::uint32_t step = 0; step < std::uint32_t(steps); ++step) {
        std::uint32_t here = first + step * rings, next = here + rings;
        for (std::uint32_t ring = 0; ring + 1 < rings; ++ring) {
            Quad(here + ring, next + ring, next + ring + 1, here + ring + 1);
        }
        if (isDisc) Triangle(middle, here + 1, next + 1);
    }
}

void Shapes2D::Line(std::span<const Vector2> points, float width, Color color) {
    if (points.size() < 2 || width <= 0) return;
    Begin(nullptr, true);
    float half = std::max(width, _pixel) / 2, soft = _pixel / 2;
    const std::array<float, 4> across = {half + soft, half - soft, soft - half, -half - soft};
    auto first = std::uint32_t(_list.vertices.size());
    for (std::size_t i = 0; i < points.size(); ++i) {
        auto along = [&](std::size_t a, std::size_t b) {
            Vector2 way = points[b] - points[a];
            float length = glm::length(way);
            return length > 0 ? way / length : Vector2(1, 0);
        };
        Vector2 before = along(i > 0 ? i - 1 : 0, i > 0 ? i : 1);
        Vector2 after = i + 1 < points.size() ? along(i, i + 1) : before;
        Vector2 sideBefore(-before.y, before.x), sideAfter(-after.y, after.x);
        // At a bend the sides meet on the line between both directions, further out the sharper it is.
        Vector2 miter = (sideBefore + sideAfter) / std::max(1 + glm::dot(sideBefore, sideAfter), 0.25f);
        for (std::uint32_t side = 0; side < 4; ++side) {
            AddPlain(points[i] + miter * across[side], side == 0 || side == 3 ? Faded(color) : color);
        }
    }
    for (std::uint32_t i = 0; i + 1 < points.size(); ++i) {
        std::uint32_t here = first + i * 4;
        for (std::uint32_t side = 0; side < 3; ++side) {
            Quad(here + side, here + 4 + side, here + 5 + side, here + 1 + side);
        }
    }
}

}  // namespace Kite
