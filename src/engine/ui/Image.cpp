/*
 * Holds the graphics for pictures, panels, circles and lines. Their setters compare the new value
 * with the old where that spares work, then call Changed, and the base class later asks Build for
 * the triangles. Build hands the drawing to Shapes2D, in units counted from the rectangle's lower
 * left corner. An Image chooses among filled, panel, sliced and simple drawing by its type and by
 * whether it has a sprite.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>

namespace Kite {

// ---- Image ----

void Image::Describe(Type<Image>& type) {
    type.Fields<&Image::_sprite, &Image::_look, &Image::_radius, &Image::_type, &Image::_fill, &Image::_fillAmount,
                &Image::_fillOrigin>();
    type.Field<&Image::_isClockwise>("clockwise");
    type.Fields<&Image::_keepsShape>();
}

void Image::LookName::ReadFrom(std::string_view text, FieldReader& reader) {
    const UiStyle& style = UiStyle::Of(reader.assets);
    // The style comes from the reader's assets, while SetLook takes the current one.
    look = style.FindPanel(text);
    if (!look) reader.FailValue(text, "a panel of the style; there are " + style.PanelNames());
}

void Image::SetSprite(SpriteRef sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    Changed();
}

void Image::SetImageType(ImageType type) {
    if (type == _type) return;
    _type = type;
    Changed();
}

void Image::SetFillAmount(float amount) {
    // Anything not finite counts as 0. NaN would pass through clamp and, being unequal even to
    // itself, cause a rebuild at each call.
    amount = std::isfinite(amount) ? std::clamp(amount, 0.0f, 1.0f) : 0;
    if (amount == _fillAmount) return;
    _fillAmount = amount;
    Changed();
}

void Image::SetFill(FillWay way, int origin, bool isClockwise) {
    if (way == _fill && origin == _fillOrigin && isClockwise == _isClockwise) return;
    _fill = way;
    _fillOrigin = origin;
    _isClockwise = isClockwise;
    Changed();
}

void Image::SetLook(std::string_view nameInStyle) {
    // An unknown name leaves no look, and Build falls back to the plain colour.
    _look.look = UiStyle::Current().FindPanel(nameInStyle);
    Changed();
}

float Image::PreferredSize(int axis) {
    if (!_sprite) return 0;
    // The middle of a sliced sprite stretches, so it asks for no more than its borders need.
    return _type == ImageType::Sliced ? _sprite->border.Along(axis) : _sprite->Size()[axis];
}

void Image::Build(DrawList2D& list, Vector2 size, float pixelsPerUnit) {
    Shapes2D shapes(list, pixelsPerUnit);
    Box2D box{Vector2(0), size};
    Color color = GetColor();
    if (_sprite) list.textures.push_back(_sprite->texture);
    if (_sprite && _keepsShape && size.x > 0 && size.y > 0) {
        Vector2 own = _sprite->Size();
        // The smaller ratio fits the sprite whole into the rectangle, centred. One of 100 by 50 in
        // 200 by 200 is doubled and fills the box from (0, 50) to (200, 150).
        Vector2 half = own * std::min(size.x / own.x, size.y / own.y) * 0.5f;
        box = {size * 0.5f - half, size * 0.5f + half};
    }

    PanelLook look{color, color, _radius};
    if (_look.look) {
        // A copy, so tinting it below leaves the style's panel untouched for other images. White
        // keeps the look's colours as they are.
        look = *_look.look;
        for (Color* part : {&look.top, &look.bottom, &look.border}) {
            *part = {part->r * color.r, part->g * color.g, part->b * color.b, part->a * color.a};
        }
        if (_radius > 0) look.radius = _radius;
    }
    // Asked first because it works with or without a sprite; the last two branches need one. With
    // a sprite, the sliced and simple ways use the colour alone and pass over the look.
    if (_type == ImageType::Filled) {
        shapes.Filled(box, _sprite.get(), {_fill, _fillAmount, _fillOrigin, _isClockwise}, look, color);
    } else if (!_sprite) {
        shapes.Panel(box, look);
    } else if (_type == ImageType::Sliced) {
        shapes.Sliced(box, *_sprite, color);
    } else {
        shapes.Simple(box, *_sprite, color);
    }
}

// ---- RawImage ----

void RawImage::SetTexture(std::shared_ptr<const Texture> texture) {
    if (texture == _texture) return;
    _texture = std::move(texture);
    Changed();
}

void RawImage::Build(DrawList2D& list, Vector2 size, float pixelsPerUnit) {
    Shapes2D shapes(list, pixelsPerUnit);
    if (_texture) {
        list.textures.push_back(_texture);
        shapes.Picture({Vector2(0), size}, *_texture, Vector2(0), Vector2(1), GetColor());
    } else {
        shapes.Plain({Vector2(0), size}, GetColor());
    }
}

// ---- CircleGraphic ----

void CircleGraphic::Describe(Type<CircleGraphic>& type) {
    type.Fields<&CircleGraphic::_thickness, &CircleGraphic::_from, &CircleGraphic::_fillAmount>();
}

void CircleGraphic::SetFillAmount(float amount) {
    amount = std::isfinite(amount) ? std::clamp(amount, 0.0f, 1.0f) : 0;
    if (amount == _fillAmount) return;
    _fillAmount = amount;
    Changed();
}

void CircleGraphic::Build(DrawList2D& list, Vector2 size, float pixelsPerUnit) {
    // The fill becomes an angle: 0.25 gives 90 degrees.
    Shapes2D(list, pixelsPerUnit).Circle(size * 0.5f, size * 0.5f, _thickness, GetColor(), _from, 360 * _fillAmount);
}

// ---- LineGraphic ----

void LineGraphic::Describe(Type<LineGraphic>& type) {
    type.Fields<&LineGraphic::_points, &LineGraphic::_width>();
}

void LineGraphic::SetPoints(std::span<const Vector2> points) {
    // Equal points cause no rebuild, so callers may set them every frame.
    if (std::ranges::equal(points, _points)) return;
    _points.assign(points.begin(), points.end());
    Changed();
}

void LineGraphic::SetPoints(Vector2 from, Vector2 to) {
    const Vector2 points[] = {from, to};
    SetPoints(points);
}

void LineGraphic::Build(DrawList2D& list, Vector2 size, float pixelsPerUnit) {
    Vector2 pivot = GetRect().Pivot() * size;
    Shapes2D(list, pixelsPerUnit).Line(_points, _width, GetColor());
    // Points are counted from the pivot, but a shape from the lower left corner. With the pivot in
    // the middle of 200 by 100, the point (0, 0) moves to (100, 50). The loop shifts the whole
    // list, which is right because Shape clears it before Build.
    for (Vertex2D& vertex : list.vertices) vertex.position += pivot;
}

}  // namespace Kite
