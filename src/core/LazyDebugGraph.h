#pragma once

#include <string>

#include "core/Namespaces.h"

/// A curve on the developers' overlay in one line, for whoever hunts a fault:
///
///     LazyDebugGraph::Graph("climb", velocity.y, 100);
namespace Corvane::Falvora::Utilities::LazyDebugGraph {

/// The first call with a key makes its graph, from -maxValue to maxValue. Three share a field: green, red and yellow.
void Graph(const std::string& key, float value, float maxValue);

}  // namespace Corvane::Falvora::Utilities::LazyDebugGraph
