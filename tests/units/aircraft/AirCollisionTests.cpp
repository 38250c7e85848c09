/*
 * Flies two aircraft head-on into each other and expects both to die, for several pairs of bots
 * and the player and for a slow and a fast meeting.
 */
#include "tests/units/aircraft/AircraftTest.h"

namespace Corvane::Falvora {
namespace {

using AirCollision = AircraftTest;

TEST_F(AirCollision, EndsForBothWhoeverTheyAre) {
    const std::pair<int, int> pairs[] = {{501, 502}, {500, 503}, {504, 500}};
    for (const auto& [one, other] : pairs) {
        for (float speed : {60.0f, 130.0f}) {
            const auto fly = [&](int userId) -> Unit& {
                return Fly(userId, userId == 500 ? UnitControlType::AircraftUser : UnitControlType::AircraftBot);
            };
            Unit &first = fly(one), &second = fly(other);
            // Held apart from the units, which may be gone by the time their status is read.
            const std::shared_ptr<UnitData> data[] = {first.Data(), second.Data()};
            Model(first).SetForcedPosition({5000, 1000, 0}, Axis::Forward, speed);
            // They close 100 m at twice the speed: in about 0.83 s at 60 m/s and 0.38 s at 130.
            Model(second).SetForcedPosition({5000, 1000, 100}, -Axis::Forward, speed);
            Seconds(2);
            for (const auto& each : data)
                EXPECT_TRUE(each->Status().IsDead)
                    << one << " met " << other << " at " << speed << " m/s: " << each->Status().userId << " lives";
            for (Unit* unit : {units().GetAnyUnitOf(one), units().GetAnyUnitOf(other)})
                if (unit) unit->Object().Destroy();
            world.Frame();
        }
    }
}

}  // namespace
}  // namespace Corvane::Falvora
