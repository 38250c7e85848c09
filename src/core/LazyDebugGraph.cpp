#include "core/LazyDebugGraph.h"

#include "engine/scene/World.h"
#include "engine/ui/GraphOverlay.h"

namespace Corvane::Falvora::Utilities::LazyDebugGraph {

namespace {

constexpr int GraphsInField = 3;
constexpr Color GraphColors[GraphsInField] = {{0, 1, 0, 1}, {1, 0, 0, 1}, {1, 1, 0, 1}};

struct MadeGraphs {
    int count = 0;
};

}  // namespace

void Graph(const std::string& key, float value, float maxValue) {
    GraphOverlay& overlay = GraphOverlay::Of(World::Current());
    const NameId id(key);
    if (!overlay.Values(id)) {
        const int index = World::Own<MadeGraphs>().count++;
        overlay.Define(id, {.label = key,
                            .least = -maxValue,
                            .most = maxValue,
                            .group = index / GraphsInField,
                            .color = GraphColors[index % GraphsInField]});
    }
    overlay.Plot(id, value);
}

}  // namespace Corvane::Falvora::Utilities::LazyDebugGraph
