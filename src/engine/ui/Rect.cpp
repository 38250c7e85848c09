#include "engine/ui/Rect.h"

#include <cmath>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Kite {

static bool IsFinitePair(Vector2 pair) {
    return std::isfinite(pair.x) && std::isfinite(pair.y);
}

void Rect::Describe(Type<Rect>& type) {
    type.Fields<&Rect::_anchorMin, &Rect::_anchorMax, &Rect::_pivot, &Rect::_position>();
    type.Field<&Rect::_sizeDelta>("size");
    type.Field<&Rect::_anchorWord>("anchor");
    type.Field<&Rect::_stretchWord>("stretch");
    type.Fields<&Rect::_margin>();
}

// ---- what files say in words ----

void Rect::PivotPoint::ReadFrom(std::string_view text, FieldReader& reader) {
    ReadNumbers(&at.x, 2, text, reader);
    isGiven = true;
}

void Rect::AnchorWord::ReadFrom(std::string_view text, FieldReader& reader) {
    Alignment words;
    words.ReadFrom(text, reader);
    point = Vector2(words.Share(0), words.Share(1));
}

void Rect::StretchWord::ReadFrom(std::string_view text, FieldReader& reader) {
    axes[0] = text == "all" || text == "horizontal";
    axes[1] = text == "all" || text == "vertical";
    if (!axes[0] && !axes[1]) reader.FailValue(text, "all, horizontal or vertical");
}

void Rect::OnValidate() {
    if (_anchorWord.point) {
        _anchorMin = _anchorMax = *_anchorWord.point;
        if (!_pivot.isGiven) _pivot.at = *_anchorWord.point;
    }
    for (int axis : {0, 1}) {
        if (!_stretchWord.axes[axis]) continue;
        _anchorMin[axis] = 0;
        _anchorMax[axis] = 1;
    }
    if (_margin.sides) {
        Vector2 min(_margin.sides->left, _margin.sides->bottom), max(-_margin.sides->right, -_margin.sides->top);
        for (int axis : {0, 1}) {
            if (_anchorMin[axis] == _anchorMax[axis]) continue;
            _sizeDelta[axis] = max[axis] - min[axis];
            _position[axis] = glm::mix(min[axis], max[axis], _pivot.at[axis]);
        }
    }
    _anchorWord = {};
    _stretchWord = {};
    _margin = {};
}

// ---- its place ----

Rect& Rect::Of(SceneObject& object) {
    if (auto* rect = object.Get<Rect>()) return *rect;
    Rect& added = object.Add<Rect>();
    added.Stretch();
    return added;
}

void Rect::OnAttach() {
    _placedAt = Vector2(Object().LocalPosition());
    Object().SetPoseSource(this);
}

void Rect::OnDestroy() {
    if (!Object().IsDestroyed()) Object().SetPoseSource(nullptr);
}

const Rect* Rect::ParentRect() const {
    const SceneObject* above = Object().Parent();
    return above ? above->GetAbove<Rect>() : nullptr;
}

void Rect::UpdatePose() {
    if (_isPlacing) return;
    _isPlacing = true;
    const Rect* parent = ParentRect();
    Vector2 parentSize = parent ? parent->Size() : Vector2(0);
    Vector2 parentPivot = parent ? parent->Pivot() : Vector2(0.5f);
    _size = parentSize * (_anchorMax - _anchorMin) + _sizeDelta;
    Vector2 origin = parentSize * (glm::mix(_anchorMin, _anchorMax, _pivot.at) - parentPivot) + _shift;

    Vector3 at = Object().LocalPosition();
    if (Vector2(at) != _placedAt) _position = Vector2(at) - origin;
    _placedAt = origin + _position;
    Object().SetLocalPosition({_placedAt, at.z});
    _isPlacing = false;
}

void Rect::Changed() const {
    Object().MarkMoved();
}

void Rect::SetAnchors(Vector2 min, Vector2 max) {
    AnchoredPosition();
    if ((min == _anchorMin && max == _anchorMax) || !IsFinitePair(min) || !IsFinitePair(max)) return;
    _anchorMin = min;
    _anchorMax = max;
    Changed();
}

void Rect::SetPivot(Vector2 pivot) {
    AnchoredPosition();
    if (pivot == _pivot.at || !IsFinitePair(pivot)) return;
    _pivot.at = pivot;
    Changed();
}

Vector2 Rect::AnchoredPosition() const {
    Object().ToWorld();  // takes note if somebody has moved the object
    return _position;
}

void Rect::SetAnchoredPosition(Vector2 position) {
    if (position == AnchoredPosition() || !IsFinitePair(position)) return;
    _position = position;
    Changed();
}

void Rect::SetSizeDelta(Vector2 delta) {
    AnchoredPosition();
    if (delta == _sizeDelta || !IsFinitePair(delta)) return;
    _sizeDelta = delta;
    Changed();
}

void Rect::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(glm::mix(min, max, Pivot()));
}

void Rect::Stretch(float margin) {
    SetAnchors(Vector2(0), Vector2(1));
    SetOffsets(Vector2(margin), Vector2(-margin));
}

Vector2 Rect::Size() const {
    Object().ToWorld();
    return _size;
}

void Rect::SetSize(Vector2 size) {
    SetSizeDelta(_sizeDelta + size - Size());
}

void Rect::SetSize(int axis, float size) {
    Vector2 wanted = Size();
    wanted[axis] = size;
    SetSize(wanted);
}

Box2D Rect::LocalBox() const {
    Vector2 size = Size();
    Vector2 min = -Pivot() * size;
    return {min, min + size};
}

void Rect::Place(int axis, float from, float size) {
    Vector2 position = AnchoredPosition();
    position[axis] = from + size * _pivot.at[axis];
    bool isThere = _anchorMin[axis] == 0 && _anchorMax[axis] == 0 && _sizeDelta[axis] == size && _position == position;
    if (isThere || !std::isfinite(from) || !std::isfinite(size)) return;
    _anchorMin[axis] = _anchorMax[axis] = 0;
    _sizeDelta[axis] = size;
    _position = position;
    Changed();
}

std::array<Vector3, 4> Rect::WorldCorners() const {
    Box2D box = LocalBox();
    return {Object().PointToWorld({box.min, 0}), Object().PointToWorld({box.min.x, box.max.y, 0}),
            Object().PointToWorld({box.max, 0}), Object().PointToWorld({box.max.x, box.min.y, 0})};
}

Vector2 Rect::ScreenOrigin() const {
    auto* canvas = Object().GetAbove<Canvas>();
    return canvas ? canvas->Origin() : Vector2(0);
}

Vector2 Rect::ScreenCenter() const {
    return Vector2(Object().PointToWorld({LocalBox().Center(), 0})) + ScreenOrigin();
}

std::optional<Vector2> Rect::ToLocal(Vector2 screenPoint) const {
    return WorldToLocal(screenPoint - ScreenOrigin());
}

std::optional<Vector2> Rect::WorldToLocal(Vector2 point) const {
    const Matrix4& place = Object().ToWorld();
    Vector2 right(place[0]), up(place[1]), from = point - Vector2(place[3]);
    float area = right.x * up.y - right.y * up.x;
    if (std::abs(area) < 1e-12f) return {};
    return Vector2(from.x * up.y - from.y * up.x, right.x * from.y - right.y * from.x) / area;
}

bool Rect::Contains(Vector2 screenPoint) const {
    auto point = ToLocal(screenPoint);
    return point && LocalBox().Contains(*point);
}

void Rect::LayOutNow() {
    LayOutBelow(Object());
}

void Rect::SetEffect(Vector2 shift, float alpha) {
    _effectAlpha = alpha;
    AnchoredPosition();
    if (shift == _shift || !IsFinitePair(shift)) return;
    _shift = shift;
    Changed();
}

}  // namespace Kite
