#include "units/UnitTypes.h"

#include "engine/scene/Template.h"
#include "units/Unit.h"
#include "units/aircraft/AeroplaneAudio.h"
#include "units/aircraft/AeroplaneFlightControlSurfaces.h"

namespace Corvane::Falvora {

void AddUnitTypes() {
    KnownTypes::Add<Unit>();
    KnownTypes::Add<AeroplaneAudioStub>();
    KnownTypes::Add<AeroplaneFlightControlSurfaces>();
}

}  // namespace Corvane::Falvora
