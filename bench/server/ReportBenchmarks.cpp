#include <benchmark/benchmark.h>

#include "data/DynamicServer.h"
#include "game/dev/Autopilot.h"
#include "tests/server/OnlineBattle.h"

namespace Corvane::Falvora {
namespace {

/// Whole games, flown by computer pilots, on a line that loses and delays much and now and then keeps all back.
class HonestPlayers : public OnlineBattleTest, public Tracked {
public:
    HonestPlayers() {
        Log::ShowFrom(LogLevel::Error);
        options.startLevel = 20;
        options.faults = {.jitter = 80, .loss = 0.08};
        for (int count = 0; count < 4; ++count) {
            auto& server = AddClient().Get<DynamicServer>();
            server.OnError.Subscribe(this, &HonestPlayers::OnError);
            if (count == 0) server.OnBattleEvent.Subscribe(this, &HonestPlayers::OnReport);
        }
    }

    void Fight(VessikRoomType mode) {
        for (OnlineClient& client : clients) client.Room().SearchRandomGame(mode);
        Expect(Await(All([](OnlineClient& client) { return client.IsInBattle(); })));
        for (OnlineClient& client : clients) {
            client.game.world.MakeCurrent();
            Autopilot::Switch(client.game.world, true);
        }
        const auto areDone = All([](OnlineClient& client) { return client.Room().Finished(); });
        for (float time = 0; !areDone() && time < LongestBattle; time += FrameSeconds) {
            constexpr float From = 25, To = 30;
            isLineCut = std::fmod(time, To) > From;
            Frame(FrameSeconds);
        }
        isLineCut = false;
        Play(3, Coarse);  // who has survived tells it at the end
        Expect(areDone());
        for (OnlineClient& client : clients) client.Room().QuitRoom();
        Expect(Await(All([](OnlineClient& client) { return !client.IsInBattle() && client.Panels(); })));
    }

    int believed = 0, refused = 0;

private:
    static constexpr float FrameSeconds = 0.05f, LongestBattle = 600;

    std::function<bool()> All(bool (*isTrue)(OnlineClient&)) {
        return [this, isTrue] { return std::ranges::all_of(clients, isTrue); };
    }
    static void Expect(bool isTrue) {
        if (!isTrue) throw InvalidOperationError("Not all have fought to the end");
    }
    void OnReport(const std::shared_ptr<BattleEventData>&) { ++believed; }
    void OnError(VessikError, const std::string&) { ++refused; }
    void TestBody() override {}
};

}  // namespace

/// What honest players report in three battles. Aim: nothing of it is refused, and nobody is thrown out.
static void ReportHonestly(benchmark::State& state) {
    HonestPlayers players;
    for (auto _ : state) players.Fight(VessikRoomType(state.range(0)));
    state.counters["believed"] = players.believed;
    state.counters["refused"] = players.refused;
}
BENCHMARK(ReportHonestly)
    ->ArgName("mode")
    ->Arg(int(VessikRoomType::BeginnerTdm))
    ->Arg(int(VessikRoomType::TeamDeathMatch))
    ->Arg(int(VessikRoomType::DeathMatch))
    ->Arg(int(VessikRoomType::Mothership))
    ->Arg(int(VessikRoomType::PathFlight))
    ->Iterations(3)
    ->Unit(benchmark::kSecond);

}  // namespace Corvane::Falvora
