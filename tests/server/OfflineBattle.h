#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/spawning/PresetInstantiator.h"
#include "data/profile/PlayerProfile.h"
#include "game/dev/DevBattle.h"
#include "tests/server/GameRun.h"

namespace Corvane::Falvora {

/// A whole offline battle on a real map, with its interface and the local server's data, as `--battle` starts it.
/// An error in the log fails the test.
///
///     ASSERT_TRUE(Begin({.mode = VessikRoomType::DeathMatch, .map = "Canyon", .bots = 3}));
///     ASSERT_TRUE(TakeOff());
///     Fly(10);
class OfflineBattleTest : public Server::ServerTest {
protected:
    /// Until the map has loaded and the battle runs; aircraft come five seconds later. Change `options` before.
    /// A further call leaves the battle for the next one, which spares the signing in.
    bool Begin(const DevBattleOrder& order) {
        if (!run) StartGame();
        DevBattle::Order() = order;
        if (Room().IsInRoom()) {
            run->game.world.scenes->Load("Loader");
            run->Frame();
            if (order.bots) run->Get<BattleSettings>().BotsCount = *order.bots;
            Room().StartOffline(order.mode, order.map, order.team, order.duration);
        }
        return run->Frames([&] { return Room().Started() && Get<PresetInstantiator>().Initialized(); });
    }
    /// Until the player is in the air.
    bool TakeOff() {
        return FlyUntil([&] { return Player() && !Player()->Data()->Status().IsDead; }, 10);
    }

    void Fly(float seconds, float frame = 0.02f) {
        FlyUntil([] { return false; }, seconds, frame);
    }
    /// False if it hasn't come true within so many seconds of the game.
    bool FlyUntil(const std::function<bool()>& isTrue, float seconds, float frame = 0.02f) {
        for (int i = 0; i < int(seconds / frame + 0.5f) && !isTrue(); ++i) run->Frame(frame);
        return isTrue();
    }

    /// With one hit of that weapon; the first cannon, unless another is named.
    static void Kill(Unit& victim, int killerId, int weaponKey = 276) {
        victim.EventsManager().Hit(std::make_shared<HitData>(HitData{.AttackerId = killerId,
                                                                     .TargetId = victim.UserId(),
                                                                     .WeaponKey = weaponKey,
                                                                     .Damage = victim.Data()->Status().MaxHealth(),
                                                                     .Timestamp = Time::Now()}));
    }

    /// A service of the battle, or of the whole run.
    template <class T>
    T& Get() {
        return run->game.world.scenes->Active().context->Resolve<T>();
    }
    RoomManager& Room() { return run->Get<RoomManager>(); }
    BattleUnitsHolder& Units() { return Get<BattleUnitsHolder>(); }
    Unit* Player() { return Units().Player(); }
    int PlayerId() { return run->Get<PlayerProfile>().Id(); }

    void StartGame() {
        Start();
        std::filesystem::create_directory(folder / "device");
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway, DevBattle::Scene);
    }
    void TearDown() override {
        if (!run) return;
        for (auto& line : run->log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
    }

    std::unique_ptr<Server::GameRun> run;
};

}  // namespace Corvane::Falvora
