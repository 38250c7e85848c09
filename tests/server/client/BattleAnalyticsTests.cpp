#include "battle/analytics/BattleAnalyticsCenter.h"
#include "battle/analytics/BattlePerformanceMetrics.h"
#include "data/profile/PlayerProfile.h"
#include "net/TaurelService.h"
#include "tests/server/OfflineBattle.h"

namespace Corvane::Falvora {

class BattleAnalytics : public OfflineBattleTest {
protected:
    /// The last event of that name, with its values.
    std::string Reported(const std::string& event) {
        std::string last;
        for (const std::string& call : run->game.platform.record.Calls())
            if (call.starts_with("EventAnalytics.ReportEvent " + event + " ")) last = call + " ";
        return last;
    }
    void ExpectReported(const std::string& event, std::initializer_list<std::string> values) {
        for (const std::string& value : values)
            EXPECT_NE(Reported(event).find(" " + value + " "), std::string::npos) << value << " in " << Reported(event);
    }
    int CountSteps(const std::string& step) {
        return run->game.platform.record.Count("EventAnalytics.ReportEvent tutorial step=" + step + " ");
    }
};

TEST_F(BattleAnalytics, TheFirstBattleIsFollowedFromTheSpawnToTheResult) {
    ASSERT_TRUE(Begin({.mode = VessikRoomType::TeamDeathMatch, .map = "Fjord", .bots = 1}));
    Get<BattleSettings>().LogFirstBattle = true;
    ASSERT_TRUE(TakeOff());
    Fly(0.2f);
    const StatusData& status = Player()->Data()->Status();
    const auto cannon = status.PrimaryWeapon(), missile = status.SecondaryWeapon();
    constexpr int Mothership = -20;
    for (auto [weapon, damage, target] :
         {std::tuple(cannon, 10.0f, 1), {missile, 100.0f, Mothership}, {missile, 50.0f, 1}}) {
        Player()->Data()->Battle().RegisterOutcomingHit(
            std::make_shared<HitData>(HitData{.TargetId = target, .WeaponKey = weapon->Key(), .Damage = damage}));
    }
    Kill(*Player(), -200, missile->Key());
    ExpectReported("plane_respawn", {"missiles=" + missile->Name(), "damage_missiles=150", "weapon=" + cannon->Name(),
                                     "damage=160", "damage_weapon=10", "death_reason=npc_missile"});
    Get<BattleAnalyticsCenter>().Update(30);
    Room().FinishOffline();
    for (const char* step : {"fb_first_damage", "fb_death", "fb_30", "fb_finish_battle"})
        EXPECT_EQ(CountSteps(step), 1) << step;
    EXPECT_EQ(CountSteps("fb_first_kill"), 0);
    ExpectReported("player_battle_finish",
                   {"map=Fjord", "game_mode=TeamDeathMatch", "duration=40", "finish_reason=normal", "deaths=1",
                    "damage=160", "damage_mothership=100", "chest_reward=none"});
    EXPECT_NE(Reported("battle_performance"), "");

    const auto cause = [&](int attacker, int key) {
        return Get<BattleAnalyticsCenter>().GetCauseOfDeath({.AttackerId = attacker, .WeaponKey = key});
    };
    EXPECT_EQ(cause(7, cannon->Key()), "player_gunnery");
    EXPECT_EQ(cause(7, HitData::BORDER), "deserted");
    EXPECT_EQ(cause(0, -2), "npc_unknown_-2");
    EXPECT_EQ(cause(7, 99999), "player_unknown");

    // The next battle is no first one, and who leaves it is reported, too.
    ASSERT_TRUE(Begin({.mode = VessikRoomType::DeathMatch, .map = "Fjord"}));
    EXPECT_FALSE(Get<BattleSettings>().LogFirstBattle);
    ExpectReported("player_battle_finish", {"finish_reason=normal"});
    Room().QuitRoom();
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    ExpectReported("player_battle_finish", {"finish_reason=quit", "player_result=none"});
}

TEST(BattlePerformanceMetrics, ALagIsAPingThatMoreThanDoublesToAboveHalfASecond) {
    World world;
    auto& updater = world.Create("Updater").Add<Updater>();
    TaurelService link(updater);
    struct Case {
        std::vector<int> pings;
        int lags, average, highest;
    };
    for (const Case& one : {Case{{}, 0, 0, 0},
                            {{600}, 1, 600, 600},
                            {{450}, 0, 450, 450},
                            {{300, 600}, 0, 450, 600},
                            {{250, 600}, 1, 425, 600},
                            {{0, 800, 800, 801}, 1, 600, 801}}) {
        BattlePerformanceMetrics metrics(updater, link);
        for (int ping : one.pings) metrics.Sample(ping, 30.0f / float(one.pings.size()));
        EXPECT_EQ(metrics.AmountOfLagsPerMinute(), 2 * one.lags);
        EXPECT_EQ(metrics.AveragePing(), one.average);
        EXPECT_EQ(metrics.HighestPing(), one.highest);
    }
}

}  // namespace Corvane::Falvora
