#pragma once

#include "battle/projectiles/ProjectileAggregator.h"
#include "engine/anim/Animator.h"
#include "engine/graphics/Camera.h"
#include "engine/physics/RigidBody.h"
#include "engine/ui/Widgets.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/destruction/ExplosionsPool.h"
#include "tests/server/OfflineBattle.h"
#include "units/IEntitiesCreator.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {

/// A battle with the real display, in which everybody hangs where he is put. The player is high above the middle of
/// the map and looks north.
class StagedBattleTest : public OfflineBattleTest {
protected:
    static constexpr Vector3 Stage{0, 4000, 0};
    static constexpr Vector3 Aside{0, 0, -30000};

    /// Call `StartGame` before, for other settings than the usual ones.
    bool SetStage() {
        if (!Begin({.map = "Archipelago", .duration = 3600, .bots = 3}) || !TakeOff()) return false;
        if (!FlyUntil([&] { return FindAircraft(false) && FindAircraft(true); }, 20, 0.1f)) return false;
        Fly(0.5f);
        enemy = FindAircraft(false);
        ally = FindAircraft(true);
        for (auto& unit : Units().GetUnits()) Hold(*unit, unit.Get() == Player() ? ZeroVector : Aside);
        Get<PlayerCamera>().ForceUpdatePlayer(*Player());
        Fly(1, 0.1f);
        return run->Panels()->CurrentState() == UiPanel::FreeFlightHud;
    }

    /// So far from the player.
    static void Put(Component& thing, const Vector3& offset) { thing.Object().SetPose(Stage + offset, NoRotation); }

    Unit& AddEnemy(const Vector3& offset) {
        Unit& unit = Get<IEntitiesCreator>().CreateUnit(enemy->UserId(), enemy->AircraftData()->Profile(),
                                                        UnitControlType::AircraftBot, Stage + offset, NoRotation);
        unit.Data()->Status().TeamId = enemy->TeamId();
        FlyUntil([&] { return unit.Parts().Target && unit.Parts().Target->IsStarted(); }, 1);
        Hold(unit, offset);
        return unit;
    }

    /// The enemy's, at the player. It hangs, too.
    Projectile& AddMissile(const Vector3& offset) {
        auto& missile = run->game.world.Create("Missile").Add<Projectile>();
        Put(missile, offset);
        missile.InitDependency(Get<ProjectileAggregator>(), Get<ExplosionsPool>());
        missile.SetTarget(Player()->Parts().Target.Get());
        Get<ProjectileAggregator>().RegiseterProjectile(missile);
        return missile;
    }

    SceneObject& Panel(UiPanel id) { return run->Panels()->GetPanel(id).Object(); }
    static std::string TextOf(SceneObject& within, std::string_view name) {
        return within.FindBelow(name)->Get<Text>()->GetText();
    }

    // ---- the display by itself ----

    /// 30 aircraft and 10 missiles, a third of them out of sight.
    void Crowd() {
        for (int i = 0; i < 30; ++i) _crowd.push_back(&AddEnemy(Aside).Object());
        for (int i = 0; i < 10; ++i) _crowd.push_back(&AddMissile(Aside).Object());
        StirCrowd(0);
        Fly(0.5f);
        _display = run->Panels()->Object().GetAllBelow<Component>();
        std::erase_if(_display,
                      [](Component* each) { return !each->GetType().hasFrame && !each->GetType().hasLateFrame; });
    }
    /// Every place and every number on the display changes.
    void StirCrowd(int frame) {
        const float time = float(frame) / 60;
        for (float i = 0; SceneObject * each : _crowd) {
            const float bearing = 1.2f * std::sin(i * 2.4f) + 0.1f * std::sin(time + i);
            const float distance = 500 + 12 * i + 200 * std::sin(time);
            each->SetPosition(Stage + distance * Vector3(std::sin(bearing), 0.3f * std::sin(i++), std::cos(bearing)));
        }
        Player()->Data()->Flight()->SpeedModulo = 200 + 50 * std::sin(time);
        Player()->Data()->Flight()->RadioAltitude = 500 + 300 * std::sin(time);
    }
    /// All that a frame does for it, up to the triangles.
    void DisplayFrame() {
        for (Component* each : _display)
            if (each->IsActiveAndEnabled()) each->OnFrame();
        run->game.world.Part<Animators>()->OnAdvance();
        for (Component* each : _display)
            if (each->IsActiveAndEnabled()) each->OnLateFrame();
        UserInterface::Of(run->game.world).OnLayout();
    }

    Unit *enemy = nullptr, *ally = nullptr;

private:
    Unit* FindAircraft(bool isAlly) {
        for (auto& unit : Units().GetUnits())
            if (unit.Get() != Player() && unit->AircraftData() && (unit->TeamId() == Player()->TeamId()) == isAlly)
                return unit.Get();
        return nullptr;
    }
    void Hold(Unit& unit, const Vector3& offset) {
        if (auto* aircraft = unit.Object().GetBelow<PhysicalAircraft>()) aircraft->SetEnabled(false);
        if (auto* body = unit.Object().Get<RigidBody>()) body->SetKinematic(true);
        for (auto& part : unit.Object().Components())
            if (&unit != Player() && part->GetType().hasFrame + part->GetType().hasStep > 0) part->SetEnabled(false);
        if (unit.AircraftData()) Put(unit, offset);
    }

    std::vector<SceneObject*> _crowd;
    std::vector<Component*> _display;
};

}  // namespace Corvane::Falvora
