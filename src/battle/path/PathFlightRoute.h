#pragma once

#include <vector>

#include "battle/path/PathFlightPoint.h"

namespace Corvane::Falvora::Battle {

/// Checkpoints in the order in which they are flown; after the last comes the first.
class PathFlightRoute : public Component {
public:
    /// Those below its object, unless others are named.
    std::vector<Ref<PathFlightPoint>> Points;

    void OnValidate() override {
        if (!Points.empty()) return;
        for (PathFlightPoint* point : Object().GetAllBelow<PathFlightPoint>(true)) Points.push_back(point);
    }
    static void Describe(Type<PathFlightRoute>& type) { type.Fields<&PathFlightRoute::Points>(); }
};

}  // namespace Corvane::Falvora::Battle
