#pragma once

#include "battle/bots/BotManager.h"
#include "core/ServerUtcTime.h"
#include "data/StartProfileFixer.h"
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
        StartGame();
        DevBattle::Order() = order;
        // Signing in takes as many frames as it likes, but no time of the game.
        run->Frames([this] { return run->Get<StartProfileFixer>().Initialized(); }, 0);
        ServerUtcTime::SetClientTimeDeviation({});
        run->Frames([this] { return Room().Started(); });
        Random::Shared().Seed(seed);
        Autopilot::Switch(run->game.world, true);
    }

    using OfflineBattleTest::Get;
    void Frame() { run->Frame(FrameSeconds); }
    void SetDifficulty(float difficulty) {
        for (const auto& participant : Room().AllProfiles())
            Get<BotManager>().SetBotDifficultyOverride(participant->Id(), difficulty);
    }

private:
    void TestBody() override {}
};

}  // namespace Corvane::Falvora
