#include "game/dev/tools/PutBotRelativeToPlayer.h"

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "flight/PhysicalAircraft.h"
#include "units/ai/AircraftAiController.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora {

void PutBotRelativeToPlayer::Describe(Type<PutBotRelativeToPlayer>& type) {
    type.Fields<&PutBotRelativeToPlayer::_bot, &PutBotRelativeToPlayer::_relativePosition>();
}

void PutBotRelativeToPlayer::OnStart() {
    _thisUnit = Get<Unit>();
    if (!_thisUnit) Log::Error("no unit found");
}

void PutBotRelativeToPlayer::OnFrame() {
    if (!Input::Current().WentDown(Key::P) || !_bot || !_thisUnit) return;
    const UnitParts &bot = _bot->Parts(), &own = _thisUnit->Parts();
    if (!bot.AircraftAiController || !bot.PhysicsController || !own.PhysicsController) return;  // one is dead

    const Vector3 place = Object().Position() + Object().Rotation() * _relativePosition;
    const float speed = own.PhysicsController->Aircraft()->FlightParameters().SpeedModulo;
    bot.PhysicsController->Aircraft()->SetForcedPosition(place, Object().Forward(), speed);
    bot.AircraftAiController->BlockAllAndSetTarget(&Object(), FollowingThrottle);
}

}  // namespace Corvane::Falvora
