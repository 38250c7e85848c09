#include "battle/Marker.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::Battle {

namespace {

struct MarkerList {
    std::vector<Ref<Marker>> markers;
    Event<> onChanged;
};

}  // namespace

const std::vector<Ref<Marker>>& Marker::Markers() {
    return World::Own<MarkerList>().markers;
}

Event<>& Marker::OnMarkersListChanged() {
    return World::Own<MarkerList>().onChanged;
}

void Marker::OnCreate() {
    World::Own<MarkerList>().markers.push_back(this);
    OnMarkersListChanged()();
}

void Marker::OnDestroy() {
    std::erase(World::Own<MarkerList>().markers, Ref(this));
    OnMarkersListChanged()();
}

}  // namespace Corvane::Falvora::Battle
