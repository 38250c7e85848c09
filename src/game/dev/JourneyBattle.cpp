#include "battle/events/BattleEventsCenter.h"
#include "battle/projectiles/Projectile.h"
#include "flight/PhysicalAircraft.h"
#include "game/dev/Autopilot.h"
#include "game/dev/Journey.h"
#include "units/IEntitiesCreator.h"
#include "units/aircraft/PhysicsController.h"
#include "units/inventory/UnitInventory.h"
#include "units/targets/Target.h"
#include "units/targets/TargetController.h"

// The steps of a journey that only a battle knows.

namespace Corvane::Falvora {

bool Journey::IsInBattle() const {
    Context* context = _game.world.scenes->Active().context;
    return context && context->TryResolve<BattleEventsCenter>();
}

Context& Journey::BattleContext() const {
    if (!IsInBattle()) throw InvalidOperationError("There is no battle");
    return *_game.world.scenes->Active().context;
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

namespace {

/// The player and an enemy's aircraft, while both are in the air.
struct Duel {
    Unit &player, &enemy;
};

std::optional<Duel> FindDuel(Context& battle) {
    const auto flies = [](const Unit* unit) { return unit && unit->AircraftData() && !unit->Data()->Status().IsDead; };
    const auto& units = battle.Resolve<BattleUnitsHolder>();
    if (!flies(units.Player())) return std::nullopt;
    for (const Ref<Unit>& unit : units.GetUnits())
        if (flies(unit.Get()) && !battle.Resolve<RoomManager>().IsAlly(unit->UserId()))
            return Duel{*units.Player(), *unit};
    return std::nullopt;
}

/// One of its own that needs no lock.
std::shared_ptr<Weapon> FindMissile(const Unit& unit) {
    for (const auto& weapon : unit.Data()->Status().Weapons)
        if (weapon->Behaviour() == ProjectileBehaviourType::Missile && !weapon->LockRequired()) return weapon;
    throw InvalidOperationError("The player has no missile that finds its own way");
}

}  // namespace

Routine Journey::AwaitLock(Line line) {
    constexpr float Ahead = 600;  // m
    co_await Await(line.Number(1, Patience), [this] {
        const auto duel = FindDuel(BattleContext());
        if (!duel) return "There is no enemy";
        duel->player.IsImmortal = duel->enemy.IsImmortal = true;
        if (const auto missile = FindMissile(duel->player); missile != duel->player.Data()->Status().SecondaryWeapon())
            duel->player.Parts().Inventory->SelectSecondaryWeapon(missile);
        const SceneObject& player = duel->player.Object();
        duel->enemy.Parts().PhysicsController->Aircraft()->SetForcedPosition(
            player.Position() + player.Forward() * Ahead, player.Forward(), duel->player.Data()->Flight()->SpeedModulo);
        return duel->player.Parts().TargetController->GetLocketTargetsCountSecondary() > 0 ? "" : "Nothing is locked";
    });
}

Routine Journey::Threaten(Line line) {
    constexpr float Behind = 1200;  // m
    co_await Await(line.Number(1, Patience), [this] {
        const auto duel = FindDuel(BattleContext());
        if (!duel) return "There is no enemy";
        duel->player.IsImmortal = true;
        const SceneObject& player = duel->player.Object();
        Projectile& missile = BattleContext().Resolve<IEntitiesCreator>().CreateProjectile(
            duel->enemy.UserId(), FindMissile(duel->player), player.Position() - player.Forward() * Behind,
            player.Rotation());
        missile.Setup(nullptr, duel->player.Parts().Target.Get(), duel->enemy);
        return "";
    });
}

Routine Journey::ShootDown(Line) {
    co_await Await(Patience, [this] {
        const auto duel = FindDuel(BattleContext());
        if (!duel) return "There is no enemy";
        Unit &player = duel->player, &enemy = duel->enemy;
        enemy.EventsManager().Hit(
            std::make_shared<HitData>(HitData{.AttackerId = player.UserId(),
                                              .TargetId = enemy.UserId(),
                                              .UnitId = player.Id(),
                                              .WeaponKey = player.Data()->Status().PrimaryWeapon()->Key(),
                                              .Damage = enemy.Data()->Status().MaxHealth(),
                                              .Timestamp = Time::Now()}));
        return "";
    });
}

Routine Journey::Crash(Line) {
    constexpr float AllHealth = 1;
    if (Unit* player = BattleContext().Resolve<BattleUnitsHolder>().Player()) player->Suicide(AllHealth);
    co_await NextFrame();
}

Routine Journey::CheckAircraft(Line line) {
    co_await Await(Patience, [this, name = line.Word(1)]() -> std::string {
        const Unit* player = BattleContext().Resolve<BattleUnitsHolder>().Player();
        const AircraftUnitData* flown = player ? player->AircraftData() : nullptr;
        if (!flown) return "He isn't in the air";
        return flown->Profile()->Name() == name ? "" : "He sits in the " + flown->Profile()->Name();
    });
}

Routine Journey::SetClock(Line line) {
    BattleContext().Resolve<RoomManager>().SetRemainingTime(std::stoi(line.Word(1)));
    co_return;
}

}  // namespace Corvane::Falvora
