#pragma once

#include <vector>

#include "engine/ui/Rect.h"
#include "engine/ui/TextLayout.h"

namespace Kite {

/// Whatever knows how large it would like to be: a text, a picture, a layout.
class IMeasured {
public:
    virtual ~IMeasured() = default;
    /// Axis 0 is the width. When the height is asked for, the width is settled.
    virtual float PreferredSize(int axis) = 0;
};

/// Puts other rectangles into their places, first along the width, then along the height.
class ILayout {
public:
    virtual ~ILayout() = default;
    virtual void Arrange(int axis) = 0;
};

/// Works out all layouts at and below an object.
void LayOutBelow(SceneObject& object);

/// Where things stand in the room that they leave: "left", "top right", "center".
struct Alignment {
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;

    float Share(int axis) const;  // of the free room that lies before it
    bool operator==(const Alignment&) const = default;
    void ReadFrom(std::string_view text, FieldReader& reader);
};

/// How a child wants to be treated by its parent's layout.
class LayoutItem : public Component {
public:
    static void Describe(Type<LayoutItem>& type);

    /// Its part of what a filling layout gives away; 0 keeps its size.
    float Weight() const { return _weight; }
    /// It stands where its own anchors say.
    bool IsIgnored() const { return _isIgnored; }

private:
    float _weight = 1;
    bool _isIgnored = false;
};

/// Makes its rectangle as large as what it holds: a text, a picture, the children of a layout.
class ContentSize : public Component {
public:
    static void Describe(Type<ContentSize>& type);

    void SetDirections(bool horizontal, bool vertical);

    void Fit(int axis);
    void OnEnable() override;
    void OnDisable() override;

private:
    bool _horizontal = true, _vertical = true;
};

/// Lets its rectangle, which is as wide as the canvas, cover that one's side margins, too: for what lies behind all.
class FullWidth : public Component, public ILayout {
public:
    static void Describe(Type<FullWidth>&) {}

    void Arrange(int axis) override;
    void OnEnable() override;
    void OnDisable() override;
};

/// Common to the layouts: their active children with a rectangle, in order.
class GroupLayout : public Component, public ILayout, public IMeasured {
public:
    static void Describe(Type<GroupLayout>& type);

    const Sides& Padding() const { return _padding; }
    void SetPadding(const Sides& padding);
    void SetAlign(Alignment align);

    void OnEnable() override;
    void OnDisable() override;

protected:
    struct Member {
        Rect* rect;
        float weight;
    };
    const std::vector<Member>& Members();
    Rect& OwnRect() const { return *Get<Rect>(); }

    Sides _padding;
    Alignment _align;

private:
    std::vector<Member> _members;
};

/// One child after the other along one axis.
class LineLayout : public GroupLayout {
public:
    using Base = GroupLayout;
    static void Describe(Type<LineLayout>& type);

    void SetSpacing(float spacing);
    /// Children share the whole room instead of keeping their sizes.
    void SetFills(bool width, bool height);

    float PreferredSize(int axis) override;
    void Arrange(int axis) override;

protected:
    explicit LineLayout(int axis) : _axis(axis) {}

private:
    int _axis;
    float _spacing = 0;
    bool _fillsWidth = false, _fillsHeight = false;
};

class HorizontalLayout : public LineLayout {
public:
    using Base = LineLayout;
    HorizontalLayout() : LineLayout(0) {}
};

/// The first child is at the top.
class VerticalLayout : public LineLayout {
public:
    using Base = LineLayout;
    VerticalLayout() : LineLayout(1) {}
};

/// Cells of one size, row by row from the upper left.
class GridLayout : public GroupLayout {
public:
    using Base = GroupLayout;
    static void Describe(Type<GridLayout>& type);

    void SetCells(Vector2 size, Vector2 spacing);

    float PreferredSize(int axis) override;
    void Arrange(int axis) override;

private:
    int ColumnCount();

    Vector2 _cell{100};
    Vector2 _spacing{0};
    int _columns = 0;  // as many as there is room for
};

}  // namespace Kite
