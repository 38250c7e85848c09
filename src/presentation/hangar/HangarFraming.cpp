/*
 * Measures each aircraft as it is loaded and fits the camera and the carts to it. OnAircraftLoaded
 * joins the bounds of the visible meshes, scales the camera's look point by the larger of length
 * and span, and hands centre and radius to ArrangeCarts. Nothing is kept between aircraft, so each
 * one is fitted afresh.
 */
#include "presentation/hangar/HangarFraming.h"

#include "engine/graphics/MeshRenderer.h"
#include "presentation/hangar/HangarCartSlot.h"
#include "units/Unit.h"
#include "units/UnitData.h"

namespace Corvane::Falvora::Effects {

void HangarFraming::Describe(Type<HangarFraming>& type) {
    using Self = HangarFraming;
    type.Fields<&Self::_carts, &Self::_cartSpacing, &Self::_cartTurn, &Self::_cartClearance, &Self::_usualSize,
                &Self::_following>();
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
    // A size of 21 against the usual 14 gives 1.5; with a following of 0.8 the scale becomes 1.4.
    // An aircraft of the usual size leaves it at 1.
    _hangar->DefaultCameraLookPoint()->SetLocalScale(Vector3(Lerp(1, size / _usualSize, _following)));
    Vector3 middle = whole.Lowest() + whole.Size() / 2.0f;
    middle.y = _carts->Position().y;
    ArrangeCarts(*unit.AircraftData()->Profile(), middle, size / 2 + _cartClearance);
}

void HangarFraming::ArrangeCarts(const Aircraft& aircraft, Vector3 middle, float radius) const {
    std::vector<HangarCartSlot*> places = _carts->GetAllBelow<HangarCartSlot>();
    // Places that this aircraft has no use for are left out before the angles are worked out, so
    // the others close up without gaps.
    std::erase_if(places, [&](HangarCartSlot* place) { return !aircraft.Weapons.Contains(place->SlotId()); });
    // Arc length divided by radius is the angle in radians. A spacing of 3.6 at a radius of 13.5
    // gives about 15.3 degrees.
    const float step = _cartSpacing / radius * DegreesPerRadian;
    // Half of the whole spread, so that the row lies evenly about the left side. Three places get
    // 15.3, 0 and -15.3 degrees, a single one gets 0.
    float bearing = step * (float(places.size()) - 1) / 2;
    for (HangarCartSlot* place : places) {
        place->Object().SetPose(middle + FromEulerDegrees(0, bearing, 0) * (-Axis::Right * radius),
                                FromEulerDegrees(0, bearing + _cartTurn, 0));
        bearing -= step;
    }
}

}  // namespace Corvane::Falvora::Effects
