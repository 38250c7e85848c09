/*
 * Keeps the triangles of an interface element and notices when they are out of date. Setters call
 * Changed, which takes a new change number and marks the shape as old; Shape then calls the
 * derived class's Build when it is next asked. While enabled, a graphic is listed in the parts of
 * its Rect.
 */
#include "engine/ui/Graphic.h"

#include <glm/common.hpp>

namespace Kite {

void Graphic::Describe(Type<Graphic>& type) {
    type.Fields<&Graphic::_color>();
    type.Field<&Graphic::isTouchable>("touchable");
    type.Fields<&Graphic::touchMargin>();
    type.Field<&Graphic::_isMaskable>("maskable");
}

void Graphic::OwnColor::ReadFrom(std::string_view text, FieldReader& reader) {
    color = ReadColorText(text, reader);
    isGiven = true;
}

void Graphic::OnEnable() {
    GetRect().Parts().graphics.push_back(this);
}

void Graphic::OnDisable() {
    if (auto* rect = Get<Rect>()) std::erase(rect->Parts().graphics, this);
}

std::uint32_t Graphic::NextChange() {
    // One counter for all graphics, so equal numbers mean the same graphic in the same state.
    static std::uint32_t last = 0;
    return ++last;
}

void Graphic::Changed() {
    _lastChange = NextChange();
    // No real scale is 0, so the next Shape builds anew.
    _builtScale = 0;
}

void Graphic::SetColor(Color color) {
    if (color == _color.color) return;
    _color.color = color;
    Changed();
}

void Graphic::SetAlpha(float alpha) {
    Color color = GetColor();
    color.a = alpha;
    SetColor(color);
}

void Graphic::SetMaskable(bool isMaskable) {
    if (isMaskable == _isMaskable) return;
    _isMaskable = isMaskable;
    _lastChange = NextChange();
}

void Graphic::SetShade(Color shade) {
    if (shade == _shade) return;
    _shade = shade;
    // Takes a new number but keeps the triangles, since the shade isn't built into them.
    _lastChange = NextChange();
}

const DrawList2D& Graphic::Shape(float pixelsPerUnit) {
    Vector2 size = GetRect().Size();
    if (_builtScale == pixelsPerUnit && _builtSize == size) return _shape;
    _builtScale = pixelsPerUnit;
    _builtSize = size;
    _shape.Clear();
    if (size.x >= 0 && size.y >= 0) Build(_shape, size, pixelsPerUnit);

    _shapeBox = {};
    // Starts from a real vertex; from zero, the box would always take in the corner of the
    // rectangle.
    if (!_shape.vertices.empty()) _shapeBox.min = _shapeBox.max = _shape.vertices.front().position;
    for (const Vertex2D& vertex : _shape.vertices) {
        _shapeBox.min = glm::min(_shapeBox.min, vertex.position);
        _shapeBox.max = glm::max(_shapeBox.max, vertex.position);
    }
    return _shape;
}

}  // namespace Kite
