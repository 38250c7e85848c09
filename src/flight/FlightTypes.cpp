#include "flight/FlightTypes.h"

#include "engine/scene/Template.h"
#include "flight/AircraftControlModule.h"
#include "flight/AircraftLiftSurface.h"
#include "flight/AircraftStabilizer.h"
#include "flight/Airscrew.h"
#include "flight/Engine.h"
#include "flight/FlapsControl.h"
#include "flight/ImitationSurface.h"
#include "flight/PhysicalAircraft.h"
#include "flight/WingSweepControl.h"
#include "flight/debug/AircraftDebug.h"
#include "flight/debug/AircraftSketch.h"
#include "flight/debug/CameraFollowPlane.h"
#include "flight/debug/FlightInstruments.h"
#include "flight/debug/Gears.h"
#include "flight/debug/TestPhysics.h"

namespace Corvane::Falvora {

void AddFlightTypes() {
    KnownTypes::Add<AircraftControlModule>();
    KnownTypes::Add<AircraftLiftSurface>();
    KnownTypes::Add<AircraftStabilizer>();
    KnownTypes::Add<Airscrew>();
    KnownTypes::Add<Engine>();
    KnownTypes::Add<FlapsControl>();
    KnownTypes::Add<ImitationSurface>();
    KnownTypes::Add<PhysicalAircraft>();
    KnownTypes::Add<WingSweepControl>();
    KnownTypes::Add<AircraftDebug>();
    KnownTypes::Add<AircraftSketch>();
    KnownTypes::Add<Test::CameraFollowPlane>();
    KnownTypes::Add<Test::AttackAngleWarning, Test::LowSpeedWarning, Test::Speedometer>();
    KnownTypes::Add<Test::Gears>();
    KnownTypes::Add<Test::TestPhysics>();
}

}  // namespace Corvane::Falvora
