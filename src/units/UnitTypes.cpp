#include "units/UnitTypes.h"

#include "battle/TargetsManager.h"
#include "engine/scene/Template.h"
#include "units/Unit.h"
#include "units/UnitDevelopmentTools.h"
#include "units/aircraft/AeroplaneAudio.h"
#include "units/aircraft/AeroplaneFlightControlSurfaces.h"
#include "units/motherships/MothershipManager.h"
#include "units/motherships/MothershipRoteManager.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {

void AddUnitTypes() {
    KnownTypes::Add<Unit>();
    KnownTypes::Add<UnitDevelopmentTools>();
    KnownTypes::Add<AeroplaneAudioStub>();
    KnownTypes::Add<AeroplaneFlightControlSurfaces>();
    KnownTypes::Add<Target>();
    KnownTypes::Add<MothershipManager>();
    KnownTypes::Add<MothershipRoteManager>();
}

}  // namespace Corvane::Falvora
