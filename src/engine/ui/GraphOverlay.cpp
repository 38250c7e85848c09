/*
 * Shows developers' numbers as curves in small fields on a canvas of their own. Define builds the
 * scene objects: a field for the group, in it a GraphLine, and in that a label. Plot finds the
 * entry by its key and hands the value to its line, which keeps the newest ones and redraws.
 * Remove takes the objects down again. The entries in _graphs refer to the lines, and their order
 * is that of the labels.
 */
#include "engine/ui/GraphOverlay.h"

#include <cmath>

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Shapes2D.h"
#include "engine/ui/Text.h"

namespace Kite {

/// The newest values of one graph, from left to right.
class GraphLine : public Graphic {
public:
    using Base = Graphic;
    static constexpr std::size_t MostValues = 250;

    void SetRange(float least, float most) { _least = least, _most = most; }
    // Once 250 values are there the oldest drops out, so the curve moves left by one place with
    // each new value.
    void Add(float value) {
        if (_values.size() == MostValues) _values.erase(_values.begin());
        _values.push_back(value);
        Changed();
    }
    const std::vector<float>& Values() const { return _values; }

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override {
        std::vector<Vector2> points;
        for (std::size_t i = 0; i < _values.size(); ++i) {
            // A value that isn't finite is left out but keeps its place in time, so the points
            // after it don't move.
            if (!std::isfinite(_values[i])) continue;
            // The width is always that of 250 values: the first lies at the left edge, and a curve
            // with fewer ends before the right one.
            points.push_back(size * Vector2(float(i) / (MostValues - 1), InverseLerp(_least, _most, _values[i])));
        }
        Shapes2D(shape, pixelsPerUnit).Line(points, 1.5f, GetColor());
    }

private:
    std::vector<float> _values;
    float _least = 0, _most = 1;
};

static constexpr Vector2 GraphFieldSize{300, 88};
static constexpr float GraphFieldGap = 4;

GraphOverlay& GraphOverlay::Of(World& world) {
    for (auto& object : world.scenes->Keeper().Objects())
        if (auto* overlay = object->Get<GraphOverlay>()) return *overlay;
    SceneObject& object = world.Create("Graphs");
    object.Add<Canvas>().order = 10000;
    auto& overlay = object.Add<GraphOverlay>();
    object.KeepOnSceneLoads();
    return overlay;
}

// Fields are found by their name among the children, so the name must stay the same for a group.
SceneObject& GraphOverlay::FieldOf(int group) {
    const std::string name = "Group " + std::to_string(group);
    if (SceneObject* field = Object().FindChild(name)) return *field;

    constexpr int Rows = 7;
    SceneObject& field = GetWorld().Create(name, &Object());
    Rect& rect = Rect::Of(field);
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetSize(GraphFieldSize);
    // Fields fill a column of 7 from the top, then the next one. Group 9 comes to column 1, row 2,
    // and with steps of 304 and 92 and the margin of 4 it stands at (308, -188).
    const Vector2 place(float(group / Rows), -float(group % Rows));
    rect.SetAnchoredPosition(place * (GraphFieldSize + GraphFieldGap) + Vector2(GraphFieldGap, -GraphFieldGap));
    auto& background = field.Add<Image>();
    background.SetColor({0, 0, 0, 0.55f});
    background.isTouchable = false;
    return field;
}

void GraphOverlay::Define(NameId key, const Graph& graph) {
    // Comes first so that a key has one entry; it may also take away the group's field, which
    // FieldOf then has to make again. The new curve starts empty.
    Remove(key);
    SceneObject& object = GetWorld().Create(graph.label, &FieldOf(graph.group));
    Rect::Of(object).Stretch(2);
    auto& line = object.Add<GraphLine>();
    line.SetRange(graph.least, graph.most);
    line.SetColor(graph.color);

    // Must be the line's first child, as PlaceLabels reaches it through Child(0).
    auto& label = GetWorld().Create("Label", &object).Add<Text>();
    label.SetText(graph.label);
    label.SetFontSize(12);
    label.SetColor(graph.color);
    _graphs.push_back({key, graph.group, &line});
    PlaceLabels(graph.group);
}

/// One below the other.
void GraphOverlay::PlaceLabels(int group) const {
    constexpr float LineHeight = 14;
    float height = 0;
    for (const Entry& graph : _graphs) {
        // Entries whose line is gone take up no row, so the labels below move up.
        if (graph.group != group || !graph.line) continue;
        Rect& label = Rect::Of(graph.line->Object().Child(0));
        label.SetAnchors({0, 1}, {1, 1});
        label.SetPivot({0, 1});
        label.SetSizeDelta({0, LineHeight});
        // The rows are 14 high: the third label of a group stands at -28.
        label.SetAnchoredPosition({4, -height});
        height += LineHeight;
    }
}

// Points into _graphs, so the result is good until an entry is added or erased.
const GraphOverlay::Entry* GraphOverlay::Find(NameId key) const {
    for (const Entry& graph : _graphs)
        if (graph.key == key) return &graph;
    return nullptr;
}

void GraphOverlay::Plot(NameId key, float value) {
    const Entry* graph = Find(key);
    if (graph && graph->line) graph->line->Add(value);
}

void GraphOverlay::Remove(NameId key) {
    const Entry* graph = Find(key);
    if (!graph) return;
    // Copied, because the entry is erased before the labels are placed.
    const int group = graph->group;
    if (graph->line) {
        // Fetched while the line still stands, since the way to the field leads through it.
        SceneObject& field = *graph->line->Object().Parent();
        graph->line->Object().Destroy();
        if (field.ChildCount() == 0) field.Destroy();
    }
    _graphs.erase(_graphs.begin() + (graph - _graphs.data()));
    PlaceLabels(group);
}

// The values belong to the line and are not copied, so the pointer ends with the graph.
const std::vector<float>* GraphOverlay::Values(NameId key) const {
    const Entry* graph = Find(key);
    return graph && graph->line ? &graph->line->Values() : nullptr;
}

}  // namespace Kite
