#pragma once

#include "battle/bots/BotManager.h"
#include "battle/spawning/SpawnManager.h"
#include "core/SceneLoader.h"
#include "core/ServerUtcTime.h"
#include "engine/base/Random.h"
#include "game/dev/Autopilot.h"
#include "tests/server/OfflineBattle.h"

namespace Corvane::Falvora {

/// An offline battle of a new player in which computer pilots fly everybody. The same order with the same seed gives
/// the same battle.
class BattleOfPilots : public OfflineBattleTest {
public:
    static constexpr float FrameSeconds = 0.02f;

    BattleOfPilots(const DevBattleOrder& order, int seed) {
        Log::ShowFrom(LogLevel::Error);
        SignInUntil(StartTime);
        Load(order, seed);
        Autopilot::Switch(run->game.world, true);
    }

    using OfflineBattleTest::Get;
    void Frame() { run->Frame(FrameSeconds); }
    void SetDifficulty(float difficulty) {
        for (const auto& participant : Room().AllProfiles())
            Get<BotManager>().SetBotDifficultyOverride(participant->Id(), difficulty);
    }
    void KeepPlayerAway() {
        SceneObject& farAway = World::Current().Create("FarAway");
        farAway.SetPosition({0, 3000, 100000});
        Get<SpawnManager>().OverridePlayerSpawnPoint(farAway);
    }

private:
    static constexpr float StartTime = 20;  // by the game's clock
    static constexpr int Patience = 5000;   // frames

    /// Signing in takes as long as the machine needs; the rest of the time passes on the weapon range.
    void SignInUntil(float time) {
        Begin({.mode = VessikRoomType::WeaponTesting, .map = "Dunes", .bots = 0});
        while (Time::Now() < time) Frame();
        ServerUtcTime::SetClientTimeDeviation({});
    }
    /// The game's time stands still while files are read.
    void Load(const DevBattleOrder& order, int seed) {
        run->Get<BattleSettings>().BotsCount = order.bots.value_or(BattleSettings().BotsCount);
        run->game.world.scenes->Load("Loader");
        Frame();
        Random::Shared().Seed(seed);  // no sooner: how far the weapon range had come depends on the machine
        Room().StartOffline(order.mode, order.map, order.team, order.duration);
        for (int frames = 0; !Room().Started(); ++frames) {
            if (frames > Patience) throw InvalidOperationError("The battle doesn't start");
            const float progress = run->Get<SceneLoader>().LoadingProgress();
            run->Frame(progress > 0 && progress < 1 ? 0 : FrameSeconds);
        }
    }

    void TestBody() override {}
};

}  // namespace Corvane::Falvora
