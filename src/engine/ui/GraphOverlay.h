#pragma once

#include <string>
#include <vector>

#include "engine/base/NameId.h"
#include "engine/scene/Component.h"

namespace Kite {

class GraphLine;
class World;

/// Draws numbers as curves over time, for developers:
///
///     GraphOverlay& graphs = GraphOverlay::Of(GetWorld());
///     graphs.Define("speed", {.label = "speed", .least = 0, .most = 550, .group = 0, .color = {0, 1, 1}});
///     graphs.Plot("speed", speed);  // as often as there is a new value
///     graphs.Remove("speed");
///
/// Those of one group share a field on the left of the screen.
class GraphOverlay final : public Component {
public:
    struct Graph {
        std::string label;
        float least = 0, most = 1;  // from the field's lower edge to its upper
        int group = 0;
        Color color;
    };

    /// The world's, made when first needed; scene loads leave it alone.
    static GraphOverlay& Of(World& world);

    /// Another one of the same key goes.
    void Define(NameId key, const Graph& graph);
    /// Does nothing without such a graph.
    void Plot(NameId key, float value);
    void Remove(NameId key);

    /// Newest last; none if there is no such graph.
    const std::vector<float>* Values(NameId key) const;

private:
    struct Entry {
        NameId key;
        int group;
        Ref<GraphLine> line;
    };
    SceneObject& FieldOf(int group);
    void PlaceLabels(int group) const;
    const Entry* Find(NameId key) const;

    std::vector<Entry> _graphs;
};

}  // namespace Kite
