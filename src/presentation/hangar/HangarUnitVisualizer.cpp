/*
 * Dresses an aircraft's model for standing still. Init adds the shadows, switches the engines off
 * and sets the wings, and OnStart then turns on the animations of the weapon slots. Both work on
 * the unit's model, so it must have been loaded before.
 */
#include "presentation/hangar/HangarUnitVisualizer.h"

#include "flight/WingSweepControl.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/hangar/Showpiece.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

void HangarUnitVisualizer::Init(Units::Unit& unit) {
    const AircraftDollDataHolder& model = *unit.AircraftDataHolder();
    // If the shadow can't be loaded, the aircraft simply stands without it.
    if (auto shadow = GetWorld().GetAssets().Load<Template>("Shadows/ChassisShadow")) {
        for (auto& point : model.ShadowPoints())
            GetWorld().Instantiate(*shadow, {.parent = point.Get(), .local = Pose()});
    }
    Showpiece::SwitchOffEngines(model);
    // Only a model with movable wings has this part.
    if (auto* wings = model.Get<WingSweepControl>()) wings->EnableHangarPosition(true);
}

void HangarUnitVisualizer::AnimateWeapons() {
    const AircraftDollDataHolder& model = *Unit()->AircraftDataHolder();
    for (const ItemSlot& slot : model.Slots())
        if (!slot.AnimationName().empty()) model.Animator()->SetBool(slot.AnimationName(), true);
}

}  // namespace Corvane::Falvora::Effects
