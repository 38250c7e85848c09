#include "battle/events/BattleEventsCenter.h"
#include "game/dev/Autopilot.h"
#include "game/dev/Journey.h"
#include "units/targets/TargetController.h"

// The steps of a journey that only a battle knows.

namespace Corvane::Falvora {

Context& Journey::BattleContext() const {
    Context* context = _game.world.scenes->Active().context;
    if (!context || !context->TryResolve<BattleEventsCenter>()) throw InvalidOperationError("There is no battle");
    return *context;
}

Routine Journey::SwitchAutopilot(Line line) {
    const bool isOn = line.Word(1) == "on";
    if (!isOn && line.Word(1) != "off") throw ArgumentError("The autopilot is on or off");
    BattleContext();
    Autopilot::Switch(_game.world, isOn);
    co_await NextFrame();
}

Routine Journey::AwaitKill(Line line) {
    struct Witness : Tracked {
        KillType wanted = KillType::None;
        bool hasSeenOne = false;
        void OnKill(Unit&, int, const std::vector<int>&, KillType type) { hasSeenOne |= type == wanted; }
    } witness;
    const auto wanted = EnumFromText<KillType>(line.Word(1));
    if (!wanted) throw ArgumentError("There is no kind of kill " + line.Word(1));
    witness.wanted = *wanted;
    BattleContext().Resolve<BattleEventsCenter>().OnKill.Subscribe(&witness, &Witness::OnKill);
    co_await Await(line.Number(2, Patience), [&witness] { return witness.hasSeenOne ? "" : "There was no such kill"; });
}

Routine Journey::AwaitLock(Line line) {
    co_await Await(line.Number(1, Patience), [this] {
        const Unit* player = BattleContext().Resolve<BattleUnitsHolder>().Player();
        const TargetController* targets = player ? player->Parts().TargetController.Get() : nullptr;
        return targets && targets->GetLocketTargetsCountSecondary() > 0 ? "" : "Nothing is locked";
    });
}

/// False if the player has no gun in the air, or nobody to shoot at.
static bool TryShootDown(const BattleUnitsHolder& units, const RoomManager& room) {
    const Unit* player = units.Player();
    if (!player || !player->Data()->Status().PrimaryWeapon()) return false;
    for (const Ref<Unit>& unit : units.GetUnits()) {
        const StatusData& status = unit->Data()->Status();
        if (!unit->AircraftData() || !unit->Initialized() || status.IsDead || room.IsAlly(unit->UserId())) continue;
        unit->EventsManager().Hit(
            std::make_shared<HitData>(HitData{.AttackerId = player->UserId(),
                                              .TargetId = unit->UserId(),
                                              .UnitId = player->Id(),
                                              .WeaponKey = player->Data()->Status().PrimaryWeapon()->Key(),
                                              .Damage = status.MaxHealth(),
                                              .Timestamp = Time::Now()}));
        return true;
    }
    return false;
}

Routine Journey::ShootDown(Line) {
    co_await Await(Patience, [this] {
        Context& battle = BattleContext();
        return TryShootDown(battle.Resolve<BattleUnitsHolder>(), battle.Resolve<RoomManager>()) ? ""
                                                                                                : "There is no enemy";
    });
}

Routine Journey::Crash(Line) {
    constexpr float AllHealth = 1;
    if (Unit* player = BattleContext().Resolve<BattleUnitsHolder>().Player()) player->Suicide(AllHealth);
    co_await NextFrame();
}

Routine Journey::SetClock(Line line) {
    BattleContext().Resolve<RoomManager>().SetRemainingTime(std::stoi(line.Word(1)));
    co_return;
}

}  // namespace Corvane::Falvora
