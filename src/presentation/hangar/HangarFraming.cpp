#include "presentation/hangar/HangarFraming.h"

#include "engine/graphics/MeshRenderer.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

void HangarFraming::Describe(Type<HangarFraming>& type) {
    using Self = HangarFraming;
    type.Fields<&Self::_carts, &Self::_cartClearance, &Self::_usualSize, &Self::_following>();
}

void HangarFraming::Init(HangarController& hangar) {
    _hangar = &hangar;
    hangar.AircraftLoaded.Subscribe(this, &HangarFraming::OnAircraftLoaded);
}

void HangarFraming::OnAircraftLoaded(Unit& unit) {
    Bounds whole{unit.Object().Position()};
    for (MeshRenderer* part : unit.Object().GetAllBelow<MeshRenderer>())
        if (part->mesh && part->IsEnabled()) whole = whole.Including(part->WorldBounds());

    float size = std::max(whole.Size().x, whole.Size().z);
    _hangar->DefaultCameraLookPoint()->SetLocalScale(Vector3(Lerp(1, size / _usualSize, _following)));
    Vector3 line = _carts->Position();
    _carts->SetPosition({whole.Lowest().x - _cartClearance, line.y, line.z});
}

}  // namespace Corvane::Falvora::Effects
