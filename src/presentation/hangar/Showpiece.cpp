#include "presentation/hangar/Showpiece.h"

#include "engine/graphics/MeshRenderer.h"
#include "flight/AircraftControlModule.h"
#include "flight/FlapsControl.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/effects/AircraftEngine.h"

namespace Corvane::Falvora::Effects {

void Showpiece::Prepare(SceneObject& model) {
    const auto* aircraft = model.Get<AircraftDollDataHolder>();
    if (!aircraft) return;
    Paint(*aircraft, aircraft->DefaultMaterial());
    SwitchOffEngines(*aircraft);
    for (Component* flying : std::initializer_list<Component*>{
             model.Get<PhysicalAircraft>(), model.Get<AircraftControlModule>(), model.Get<FlapsControl>()})
        if (flying) flying->SetEnabled(false);
}

void Showpiece::SwitchOffEngines(const AircraftDollDataHolder& aircraft) {
    for (auto& engine : aircraft.Engines()) {
        SceneObject& object = engine->Object();
        for (MeshRenderer* metal : object.GetAllBelow<MeshRenderer>(true)) metal->Object().SetParent(object.Parent());
        object.SetActive(false);
    }
}

void Showpiece::Paint(const AircraftDollDataHolder& aircraft, const std::shared_ptr<const Material>& skin) {
    for (auto& renderer : aircraft.BaseMeshRenderers()) renderer->SetMaterial(skin);
}

}  // namespace Corvane::Falvora::Effects
