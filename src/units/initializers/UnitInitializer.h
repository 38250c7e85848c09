#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {
inline namespace Initializers {

// They give a unit its controllers, once its model is there and before `Unit::Init`. A unit that goes on in another
// hand gets them anew, after `Unit::RemoveControllers`, but for those that it keeps. The order counts: it is that of
// all that the controllers are told.

namespace UnitInitializer {
/// Those of the control type; throws ArgumentOutOfRangeError for a type that units don't have.
void InitUnit(Unit& unit, UnitControlType controlType);
}  // namespace UnitInitializer

/// An aircraft that is flown on this device.
namespace ControlledUnitInitializer {
void InitUnit(Unit& unit, bool isBot);
}

/// An aircraft that another client flies.
namespace AircraftNetworkInitializer {
void InitUnit(Unit& unit);
}

/// The aircraft in the hangar.
namespace MenuUnitInitializer {
void InitUnit(Unit& unit);
}

/// A gun or launcher on a mothership, or air defence, that this device controls.
namespace StructureBotInitializer {
void InitUnit(Unit& unit);
}
namespace StructureRemoteInitializer {
void InitUnit(Unit& unit);
}

/// Something that stands on a map and only watches. No control type leads to it.
namespace StaticUnitInitializer {
void InitUnit(Unit& unit);
}

/// A mothership that this device controls. Its health comes with its weakening. A movable one follows a route.
namespace MothershipBotInitializer {
void InitUnit(Unit& unit, bool movable);
}
namespace MothershipRemoteInitializer {
void InitUnit(Unit& unit);
}

}  // namespace Initializers
}  // namespace Corvane::Falvora::Units
