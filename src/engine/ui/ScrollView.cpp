#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/Time.h"

namespace Kite {

namespace {
constexpr float KeptAfterASecond = 0.05f;  // of the speed
constexpr float SlowestGliding = 8;        // units a second
constexpr float SeenGliding = 60;          // what is slower seems to rest
constexpr float WheelStep = 60;            // units
constexpr float SpeedMemory = 0.05f;       // seconds over which the finger's speed is smoothed
}  // namespace

void ScrollView::Describe(Type<ScrollView>& type) {
    type.Fields<&ScrollView::_content, &ScrollView::_horizontal, &ScrollView::_vertical>();
}

void ScrollView::OnEnable() {
    Rect::Of(Object()).Parts().layouts.push_back(this);
}

void ScrollView::OnDisable() {
    if (auto* rect = Get<Rect>()) std::erase(rect->Parts().layouts, this);
    _finger.reset();
    _speed = Vector2(0);
}

void ScrollView::SetDirections(bool horizontal, bool vertical) {
    _horizontal = horizontal;
    _vertical = vertical;
}

float ScrollView::Room(int axis) const {
    if (!_content) return 0;
    return std::max(0.0f, _content->Size()[axis] - _content->ParentRect()->Size()[axis]);
}

float ScrollView::Offset(int axis) const {
    const Rect& view = *_content->ParentRect();
    float pivotInView = _content->Object().LocalPosition()[axis] + view.Pivot()[axis] * view.Size()[axis];
    return pivotInView - _content->Pivot()[axis] * _content->Size()[axis];
}

void ScrollView::SetOffset(int axis, float offset) {
    Vector2 position = _content->AnchoredPosition();
    position[axis] += offset - Offset(axis);
    _content->SetAnchoredPosition(position);
}

Vector2 ScrollView::Position() const {
    Vector2 position(0);
    for (int axis : {0, 1}) {
        float room = Room(axis);
        if (_wanted[axis] >= 0) {
            position[axis] = _wanted[axis];
        } else if (room > 0) {
            position[axis] = std::clamp(-Offset(axis) / room, 0.0f, 1.0f);
        }
    }
    return position;
}

void ScrollView::SetPosition(int axis, float position) {
    if (!_content || !std::isfinite(position)) return;
    _speed[axis] = 0;
    _wanted[axis] = std::clamp(position, 0.0f, 1.0f);
    if (Room(axis) > 0) SetOffset(axis, -_wanted[axis] * Room(axis));
}

void ScrollView::Arrange(int axis) {
    if (!_content || !Scrolls(axis)) return;
    float room = Room(axis);
    if (room == 0) {  // a short content stands where its anchors and pivot say
        Vector2 position = _content->AnchoredPosition();
        position[axis] = 0;
        return _content->SetAnchoredPosition(position);
    }
    float offset = _wanted[axis] >= 0 ? -_wanted[axis] * room : Offset(axis);
    _wanted[axis] = -1;
    SetOffset(axis, std::clamp(offset, -room, 0.0f));
}

void ScrollView::ScrollTo(const Rect& rect) {
    if (!_content) return;
    _content->LayOutNow();
    const Rect& view = *_content->ParentRect();
    auto corners = rect.WorldCorners();
    for (int axis : {0, 1}) {
        if (!Scrolls(axis) || Room(axis) == 0) continue;
        float from = view.Object().PointToLocal(corners[0])[axis], to = view.Object().PointToLocal(corners[2])[axis];
        Box2D box = view.LocalBox();
        float move = from < box.min[axis] ? box.min[axis] - from : to > box.max[axis] ? box.max[axis] - to : 0;
        _speed[axis] = 0;
        SetPosition(axis, -(Offset(axis) + move) / Room(axis));
    }
}

bool ScrollView::Stop() {
    return Length(std::exchange(_speed, Vector2(0))) > SeenGliding;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
    if (!IsEnabled()) return;
    _finger = event.touchId;
    _speed = _moved = Vector2(0);
    _wanted = Vector2(-1);
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!_finger) OnDragBegin(event);  // the one that led it has left
    if (_finger != event.touchId || !_content) return;
    const Rect& view = *_content->ParentRect();
    auto now = view.ToLocal(event.position), before = view.ToLocal(event.position - event.movement);
    if (!now || !before) return;
    for (int axis : {0, 1}) {
        if (!Scrolls(axis) || Room(axis) == 0) continue;
        float way = (*now - *before)[axis];
        _moved[axis] += way;
        SetOffset(axis, std::clamp(Offset(axis) + way, -Room(axis), 0.0f));
    }
}

void ScrollView::OnDragEnd(const PointerEvent& event) {
    if (_finger != event.touchId) return;
    if (_moved != Vector2(0)) MeasureSpeed();
    _finger.reset();
}

void ScrollView::OnPointerWheel(float notches) {
    if (!IsEnabled() || !_content) return;
    int axis = _vertical ? 1 : 0;
    if (!Scrolls(axis) || Room(axis) == 0) return;
    _wanted[axis] = -1;
    float way = (axis == 0 ? notches : -notches) * WheelStep;  // towards the start
    SetOffset(axis, std::clamp(Offset(axis) + way, -Room(axis), 0.0f));
}

void ScrollView::MeasureSpeed() {
    float delta = Time::UnscaledDelta();
    if (delta > 0) _speed += (_moved / delta - _speed) * std::min(1.0f, delta / SpeedMemory);
    _moved = Vector2(0);
}

void ScrollView::OnFrame() {
    if (!_content) return;
    float delta = Time::UnscaledDelta();
    if (_finger) {
        MeasureSpeed();  // a finger that rests has none
    } else if (_speed != Vector2(0)) {
        for (int axis : {0, 1}) {
            float offset = Offset(axis) + _speed[axis] * delta;
            bool isAtEnd = offset >= 0 || offset <= -Room(axis);
            if (_speed[axis] != 0) SetOffset(axis, std::clamp(offset, -Room(axis), 0.0f));
            _speed[axis] *= std::pow(KeptAfterASecond, delta);
            if (isAtEnd || std::abs(_speed[axis]) < SlowestGliding) _speed[axis] = 0;
        }
    }
    Report();
}

void ScrollView::Report() {
    if (!OnScrolled.HasHandlers()) return;
    Vector2 position = Position();
    if (position == _reported) return;
    _reported = position;
    OnScrolled(position);
}

}  // namespace Kite
