#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"

namespace Kite {

// ---- the two walks ----

static void FitContentBelow(SceneObject& object, int axis) {
    for (const auto& child : object.Children()) {
        if (child->IsActiveSelf()) FitContentBelow(*child, axis);
    }
    auto* rect = object.Get<Rect>();
    if (rect && rect->Parts().contentSize) rect->Parts().contentSize->Fit(axis);
}

static void ArrangeBelow(SceneObject& object, int axis) {
    if (auto* rect = object.Get<Rect>()) {
        for (ILayout* layout : rect->Parts().layouts) layout->Arrange(axis);
    }
    for (const auto& child : object.Children()) {
        if (child->IsActiveSelf()) ArrangeBelow(*child, axis);
    }
}

void LayOutBelow(SceneObject& object) {
    for (int axis : {0, 1}) {
        FitContentBelow(object, axis);
        ArrangeBelow(object, axis);
    }
}

// ---- small parts ----

void Alignment::ReadFrom(std::string_view text, FieldReader& reader) {
    *this = {};
    for (std::string_view rest = text; !rest.empty();) {
        std::string_view word = rest.substr(0, rest.find(' '));
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
        if (word == "left") {
            horizontal = HorizontalAlign::Left;
        } else if (word == "right") {
            horizontal = HorizontalAlign::Right;
        } else if (word == "top") {
            vertical = VerticalAlign::Top;
        } else if (word == "bottom") {
            vertical = VerticalAlign::Bottom;
        } else if (word != "center" && !word.empty()) {
            reader.FailValue(text, "made of left, right, top, bottom and center");
        }
    }
}

float Alignment::Share(int axis) const {
    if (axis == 0) return horizontal == HorizontalAlign::Left ? 0 : horizontal == HorizontalAlign::Center ? 0.5f : 1;
    return vertical == VerticalAlign::Bottom ? 0 : vertical == VerticalAlign::Middle ? 0.5f : 1;
}

/// Sets a value that layouts depend on, and has them worked out anew if it is another one.
template <class T>
static void SetForLayout(const Component& component, T& value, const T& wanted) {
    if (value == wanted) return;
    value = wanted;
    ++Rect::Of(component.Object()).Parts().layoutChanges;
}

void LayoutItem::Describe(Type<LayoutItem>& type) {
    type.Fields<&LayoutItem::_weight>();
    type.Field<&LayoutItem::_isIgnored>("ignored");
}

void ContentSize::Describe(Type<ContentSize>& type) {
    type.Fields<&ContentSize::_horizontal, &ContentSize::_vertical>();
}

void ContentSize::SetDirections(bool horizontal, bool vertical) {
    SetForLayout(*this, _horizontal, horizontal);
    SetForLayout(*this, _vertical, vertical);
}

void ContentSize::OnEnable() {
    Rect::Of(Object()).Parts().contentSize = this;
}

void ContentSize::OnDisable() {
    auto* rect = Get<Rect>();
    if (rect && rect->Parts().contentSize == this) rect->Parts().contentSize = nullptr;
}

void ContentSize::Fit(int axis) {
    if (!(axis == 0 ? _horizontal : _vertical)) return;
    float size = 0;
    for (const auto& component : Object().Components()) {
        auto* content = dynamic_cast<IMeasured*>(component.get());
        if (content) size = std::max(size, content->PreferredSize(axis));
    }
    // From now on its size doesn't hang on the parent's, which may be about to follow its children's.
    Rect& rect = *Get<Rect>();
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    min[axis] = max[axis] = min[axis] + (max[axis] - min[axis]) * rect.Pivot()[axis];
    rect.SetAnchors(min, max);
    rect.SetSize(axis, size);
}

// ---- groups ----

void FullWidth::Arrange(int axis) {
    if (axis != 0) return;
    Rect& rect = Rect::Of(Object());
    const float margin = Object().GetAbove<Canvas>()->SideMargin();
    rect.SetOffsets({-margin, rect.OffsetMin().y}, {margin, rect.OffsetMax().y});
}

void FullWidth::OnEnable() {
    Rect::Of(Object()).Parts().layouts.push_back(this);
}

void FullWidth::OnDisable() {
    if (auto* rect = Get<Rect>()) std::erase(rect->Parts().layouts, this);
}

void GroupLayout::Describe(Type<GroupLayout>& type) {
    type.Fields<&GroupLayout::_padding, &GroupLayout::_align>();
}

void GroupLayout::SetPadding(const Sides& padding) {
    SetForLayout(*this, _padding, padding);
}
void GroupLayout::SetAlign(Alignment align) {
    SetForLayout(*this, _align, align);
}

void GroupLayout::OnEnable() {
    Rect::Of(Object()).Parts().layouts.push_back(this);
}

void GroupLayout::OnDisable() {
    if (auto* rect = Get<Rect>()) std::erase(rect->Parts().layouts, this);
}

const std::vector<GroupLayout::Member>& GroupLayout::Members() {
    _members.clear();
    for (const auto& child : Object().Children()) {
        if (!child->IsActiveSelf()) continue;
        auto* rect = child->Get<Rect>();
        auto* item = child->Get<LayoutItem>();
        if (rect && !(item && item->IsIgnored())) _members.push_back({rect, item ? item->Weight() : 1});
    }
    return _members;
}

void LineLayout::Describe(Type<LineLayout>& type) {
    type.Fields<&LineLayout::_spacing, &LineLayout::_fillsWidth, &LineLayout::_fillsHeight>();
}

void LineLayout::SetSpacing(float spacing) {
    SetForLayout(*this, _spacing, spacing);
}

void LineLayout::SetFills(bool width, bool height) {
    SetForLayout(*this, _fillsWidth, width);
    SetForLayout(*this, _fillsHeight, height);
}

float LineLayout::PreferredSize(int axis) {
    const auto& members = Members();
    float size = 0;
    for (const Member& member : members) {
        float own = member.rect->Size()[axis];
        size = axis == _axis ? size + own : std::max(size, own);
    }
    if (axis == _axis && !members.empty()) size += _spacing * float(members.size() - 1);
    return size + _padding.Along(axis);
}

void LineLayout::Arrange(int axis) {
    const auto& members = Members();
    float before = axis == 0 ? _padding.left : _padding.bottom;
    float room = OwnRect().Size()[axis] - _padding.Along(axis);
    bool fills = axis == 0 ? _fillsWidth : _fillsHeight;
    if (axis != _axis) {
        for (const Member& member : members) {
            float size = fills && member.weight > 0 ? room : member.rect->Size()[axis];
            member.rect->Place(axis, before + (room - size) * _align.Share(axis), size);
        }
        return;
    }

    float weights = 0, used = members.empty() ? 0 : _spacing * float(members.size() - 1);
    for (const Member& member : members) {
        bool shares = fills && member.weight > 0;
        (shares ? weights : used) += shares ? member.weight : member.rect->Size()[axis];
    }
    float given = weights > 0 ? std::max(0.0f, room - used) : 0;
    float free = weights > 0 ? 0 : room - used;
    float at = free * _align.Share(axis);
    // Rows of a column run down: the walk starts at the far end.
    auto place = [&](const Member& member) {
        float size = fills && member.weight > 0 ? given * member.weight / weights : member.rect->Size()[axis];
        member.rect->Place(axis, before + at, size);
        at += size + _spacing;
    };
    if (axis == 0) {
        std::for_each(members.begin(), members.end(), place);
    } else {
        std::for_each(members.rbegin(), members.rend(), place);
    }
}

void GridLayout::Describe(Type<GridLayout>& type) {
    type.Fields<&GridLayout::_cell, &GridLayout::_spacing, &GridLayout::_columns>();
}

void GridLayout::SetCells(Vector2 size, Vector2 spacing) {
    SetForLayout(*this, _cell, size);
    SetForLayout(*this, _spacing, spacing);
}

int GridLayout::ColumnCount() {
    if (_columns > 0) return _columns;
    float room = OwnRect().Width() - _padding.Along(0) + _spacing.x;
    return std::max(1, int(std::floor(room / std::max(_cell.x + _spacing.x, 1.0f) + 0.001f)));
}

float GridLayout::PreferredSize(int axis) {
    int count = int(Members().size()), across = std::min(count, ColumnCount());
    int cells = axis == 0 ? across : (count + std::max(across, 1) - 1) / std::max(across, 1);
    return float(cells) * _cell[axis] + float(std::max(cells - 1, 0)) * _spacing[axis] + _padding.Along(axis);
}

void GridLayout::Arrange(int axis) {
    const auto& members = Members();
    int across = ColumnCount();
    float free = OwnRect().Size()[axis] - PreferredSize(axis);
    float start = axis == 0 ? _padding.left + free * _align.Share(0)
                            : OwnRect().Height() - _padding.top - free * (1 - _align.Share(1)) - _cell.y;
    for (std::size_t i = 0; i < members.size(); ++i) {
        int place = axis == 0 ? int(i) % across : -(int(i) / across);
        members[i].rect->Place(axis, start + float(place) * (_cell[axis] + _spacing[axis]), _cell[axis]);
    }
}

}  // namespace Kite
