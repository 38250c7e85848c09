#include "game/dev/DevBattle.h"

#include <algorithm>

#include "battle/spawning/SpawnManager.h"
#include "data/StartProfileFixer.h"
#include "engine/scene/World.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Falvora {

DevBattleOrder& DevBattle::Order() {
    return World::Own<DevBattleOrder>();
}

static bool EndsByItself(VessikRoomType mode) {
    return mode == VessikRoomType::TeamDeathMatch || mode == VessikRoomType::BeginnerTdm;
}

Routine DevBattle::Run() {
    Context& services = *GetWorld().rootContext;
    while (!services.Resolve<StartProfileFixer>().Initialized())
        co_await NextFrame();  // the last that loading waits for

    if (Order().bots) services.Resolve<BattleSettings>().BotsCount = *Order().bots;
    _room = &services.Resolve<RoomManager>();
    _room->OnRoomReady.Subscribe(this, &DevBattle::OnRoomReady);
    _room->StartOffline(Order().mode, Order().map, Order().team, Order().duration);

    while (_room->IsInRoom() && !_room->Finished()) {
        if (!EndsByItself(Order().mode) && _room->Started() && IsDecided()) _room->FinishOffline();
        co_await Seconds(CheckSeconds);
    }
    Object().Destroy();
}

void DevBattle::OnRoomReady() {
    if (Order().mode == VessikRoomType::Mothership) _room->RoomData()->IsTeamRequired = true;
    Context& battle = *GetWorld().scenes->Active().context;
    battle.Resolve<SpawnManager>().OnUnitSpawned.Subscribe(this, &DevBattle::OnUnitSpawned);
    GetWorld().Instantiate(*_instruments);
}

void DevBattle::OnUnitSpawned(Unit& unit, SpawnPoint&) {
    if (Order().isFlownByForces && unit.Data()->Status().isLocalPlayer)
        unit.Doll()->Get<PhysicalAircraft>()->AircraftInput().SuperCasual = false;
}

bool DevBattle::IsDecided() const {
    const auto hasWon = [this](const RoomManager::ProfileRef& participant) {
        int score = 0;
        for (auto& other : _room->AllProfiles())
            if (_room->AreAllies(participant->Id(), other->Id())) score += _room->GetPlayerScore(*other);
        return score >= _room->GetCountToWin();
    };
    return _room->RemainingSeconds() <= 0 || std::ranges::any_of(_room->AllProfiles(), hasWon);
}

}  // namespace Corvane::Falvora
