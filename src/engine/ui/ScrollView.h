#pragma once

#include <optional>

#include "engine/ui/Layout.h"
#include "engine/ui/PointerEvents.h"

namespace Kite {

/// Shows a part of a larger rectangle, which a finger or the mouse's wheel moves.
/// Its positions go from 0 (left, bottom) to 1 (right, top); one may set them in the
/// frame in which the content was filled, or while all is still hidden.
///
///     <ScrollView content="List" vertical="true"/> <Mask/>
class ScrollView : public Component, public ILayout, public IPointerDrag, public IPointerWheel {
public:
    static void Describe(Type<ScrollView>& type);

    Event<Vector2> OnScrolled;  // the position

    Vector2 Position() const;
    float HorizontalPosition() const { return Position().x; }
    float VerticalPosition() const { return Position().y; }
    void SetHorizontalPosition(float position) { SetPosition(0, position); }
    void SetVerticalPosition(float position) { SetPosition(1, position); }
    /// Moves just so far that all of the rectangle can be seen.
    void ScrollTo(const Rect& rect);

    Rect* Content() const { return _content.Get(); }
    void SetContent(Rect* content) { _content = content; }
    void SetDirections(bool horizontal, bool vertical);

    void Arrange(int axis) override;
    bool Stop() override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnPointerWheel(float notches) override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    /// How far the content can move.
    float Room(int axis) const;
    /// From the view's lower or left edge to the content's; 0 down to -Room.
    float Offset(int axis) const;
    void SetOffset(int axis, float offset);
    void SetPosition(int axis, float position);
    bool Scrolls(int axis) const { return axis == 0 ? _horizontal : _vertical; }
    void MeasureSpeed();
    void Report();

    Ref<Rect> _content;
    bool _horizontal = false, _vertical = false;
    std::optional<int> _finger;  // that drags it; the last one to land leads
    Vector2 _moved{0};           // by the finger, in this frame
    Vector2 _speed{0};           // units a second, after the finger has let go
    Vector2 _wanted{-1};         // set before the layout knew the content's size
    Vector2 _reported{-1};
};

}  // namespace Kite
