#pragma once

#include "battle/weapons/MissilesController.h"
#include "engine/graphics/Camera.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora {

/// The player hangs at 1000 m and looks north, with a camera behind him. `Arm` gives him a launcher for what `missile`
/// says at that moment: at first one that locks in a second, within 20 degrees, and does 100 damage to its target.
class CombatTest : public AircraftTest {
protected:
    CombatTest() {
        areFlown = false;
        viewSettings.RocketTrapTemplate = TestModels().Load<Template>("Effects/Flare");
        world.Create("Camera").Add<Camera>().Object().SetPosition({0, 1000, -50});
        missile->Key = 3;
        missile->PrefabName = "Spark";
        missile->Type = WeaponType::Light;
        missile->Behaviour = ProjectileBehaviourType::Missile;
        for (auto [parameter, value] : {std::pair{&missile->Speed, 600.0f},
                                        {&missile->Range, 3000},
                                        {&missile->MinDamage, 100},
                                        {&missile->MaxDamage, 100},
                                        {&missile->HitRadius, 10},
                                        {&missile->Mobility, 60},
                                        {&missile->FireDelay, 0.1f},
                                        {&missile->ReloadPeriod, 5},
                                        {&missile->LockTime, 1},
                                        {&missile->LockCone, 20},
                                        {&missile->TimeToLive, 6}})
            parameter->Value = {value};
        missile->ClipSize.Value = {3};
        missile->AmmoCount.Value = {5};
        missile->ReloadCount.Value = missile->LockCount.Value = {1};
        Start();
    }

    MissilesController& Arm() {
        auto weapon = std::make_shared<Weapon>(missile, WeaponData::DefaultSetup(missile, 1));
        auto& launcher = player.Object().Add<MissilesController>();
        Status(player).RegisterWeapon(weapon, launcher, "2");
        launcher.Setup(player, *player.Doll()->GetBelow<Missiles>(), weapon);
        Status(player).SetSecondaryWeapon(weapon);
        launcher.OnShootMissileEvent.Subscribe(&units(), [this](Projectile& launched) { _launched = &launched; });
        return launcher;
    }
    /// Until the projectile flies by itself.
    Ref<Projectile> Launch() {
        _launched = nullptr;
        player.Data()->BattleInput().FireSecondary = true;
        for (int i = 0; i < 20 && !_launched; ++i) world.Frame();
        player.Data()->BattleInput().FireSecondary = false;
        for (int i = 0; i < 20 && _launched && !_launched->Initialized(); ++i) world.Frame();
        world.Frame();
        return _launched;
    }

    /// So many degrees right of the player's nose. The odd users are his enemies.
    Unit& Place(int userId, float degrees, float distance, UnitControlType control = UnitControlType::AircraftBot) {
        Unit& unit = Create(userId, At(degrees, distance), control);
        Start();
        return unit;
    }
    static Vector3 At(float degrees, float distance) {
        return Vector3(0, 1000, 0) + FromEulerDegrees(0, degrees, 0) * Axis::Forward * distance;
    }

    TargetController& Eyes() { return *player.Parts().TargetController; }
    std::shared_ptr<TargetInfo> Seen(const Unit& unit) {
        for (const auto& info : Eyes().AllTargets())
            if (info->Target()->Unit() == &unit) return info;
        return nullptr;
    }
    static float Lost(Unit& unit) { return Status(unit).MaxHealth() - Status(unit).CurrentHealth(); }
    /// At the top of the scene.
    std::vector<SceneObject*> Named(std::string_view name) {
        std::vector<SceneObject*> found;
        for (auto& object : world.scenes->Active().Objects())
            if (object->Name() == name) found.push_back(object.get());
        return found;
    }

    Unit& player = Create(500, {0, 1000, 0}, UnitControlType::AircraftUser);
    std::shared_ptr<WeaponStaticData> missile = std::make_shared<WeaponStaticData>();

private:
    Ref<Projectile> _launched;
};

}  // namespace Corvane::Falvora
