#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

struct LayerDistance {
    std::string LayerName;
    float Distance = 0;  // at a view distance of 100 %

    static void Describe(Type<LayerDistance>& type) {
        type.Fields<&LayerDistance::LayerName, &LayerDistance::Distance>();
    }
};

/// Tells the cameras that are there at the start how far they see each layer, by the player's view distance.
class OptimizationLayers : public Component {
public:
    std::vector<LayerDistance> Layers;

    void OnStart() override;
    static void Describe(Type<OptimizationLayers>& type) { type.Fields<&OptimizationLayers::Layers>(); }
};

}  // namespace Corvane::Falvora::Effects
