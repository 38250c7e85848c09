#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora::Battle {

/// Has the display point out its object, with the distance, while that is active.
class Marker : public Component {
public:
    /// All that there are, in the order in which they came.
    static const std::vector<Ref<Marker>>& Markers();
    static Event<>& OnMarkersListChanged();

    /// Out of sight an arrow leads to it; other markers are then not shown.
    bool LeadsTheWay = false;

    static void Describe(Type<Marker>& type) { type.Fields<&Marker::LeadsTheWay>(); }
    void OnCreate() override;
    void OnDestroy() override;
};

}  // namespace Corvane::Falvora::Battle
