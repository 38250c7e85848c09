// What an aircraft is worth in battle. The time that these take means nothing; read their counters.

#include <benchmark/benchmark.h>

#include "battle/events/BattleEventsCenter.h"
#include "battle/spawning/SpawnManager.h"
#include "bench/battle/BattleOfPilots.h"
#include "core/json/JsonMappingExtension.h"
#include "server/battles/Battle.h"

namespace Corvane::Falvora {
namespace {

/// Two teams of five equally good pilots. Each flies one kind of aircraft, armed as the server arms its own pilots.
class Contest : public Tracked {
public:
    Contest(const std::string& map, const std::string& first, const std::string& second, int seed)
        : _battle({.map = map, .duration = int(Seconds), .bots = 10}, seed), _random(std::uint64_t(seed)) {
        _battle.KeepPlayerAway();
        const auto participants = _battle.Get<RoomManager>().AllProfiles();
        for (const auto& participant : participants)
            if (!participant->Aircrafts().empty() && participant->IsBot())
                Replace(*participant, participant->Team() == 0 ? first : second);
        _battle.Get<BotManager>().ForceBotSpawns();
        _battle.SetDifficulty(Skill);
        _battle.Get<BattleEventsCenter>().OnKill.Subscribe(this, &Contest::OnKill);
    }

    void Fight() {
        while (!_battle.Get<RoomManager>().Finished()) _battle.Frame();
    }
    int kills[2] = {};  // by team

private:
    static constexpr float Seconds = 300, Skill = 0.6f;

    /// Another pilot comes in his place, as if nothing but that aircraft was on sale.
    void Replace(const BattleProfile& pilot, const std::string& aircraft) {
        Server::Content content = _content;
        int tier = 0;
        std::erase_if(content.bundles, [&](const auto& bundle) {
            const Server::Item& item = content.ItemOf(bundle.first);
            if (item.name == aircraft) tier = item.level;
            return item.group == Server::ItemGroup::PLANES_KEY && item.name != aircraft;
        });
        constexpr int LevelOfTier[] = {0, 1, 7, 16};
        const auto armed = Server::MakeBot(pilot.Id(), pilot.Team(), LevelOfTier[tier], content.newPlayer.rating,
                                           pilot.Name(), VessikRoomType::DeathMatch, content, _random);
        auto& room = _battle.Get<IRoomNetworkManager>();
        room.OnUserLeft(pilot.Id());
        room.OnUserJoined(JsonMappingExtension::Deserialize<std::shared_ptr<RoomUserData>>(armed.ToWire().dump()));
    }

    void OnKill(Unit& victim, int killer, const std::vector<int>&, KillType) {
        const auto pilot = _battle.Get<RoomManager>().TryGetPlayer(killer);
        if (victim.AircraftData() && pilot && pilot->IsBot() && killer != victim.UserId()) ++kills[pilot->Team()];
    }

    const Server::Content _content = Server::Content::Load("server/data");
    BattleOfPilots _battle;
    Kite::Random _random;
};

constexpr const char* Hangar[] = {"Anvil",  "Thistle", "Lantern", "Needle",   "Sickle", "Bulwark", "Mantis", "Whisper",
                                  "Streak", "Halberd", "Corona",  "Monolith", "Shade",  "Prism",   "Zenith"};

}  // namespace

/// Each against the Finch, on two maps and from both sides. Aim: an aircraft of the second tier shoots down twice as
/// many as it loses, one of the third four times as many.
static void AircraftAgainstFinch(benchmark::State& state) {
    const char* aircraft = Hangar[state.range(0)];
    double own = 0, lost = 0;
    int seed = 0;
    for (auto _ : state) {
        const bool isFirst = ++seed % 2;
        Contest contest(seed % 4 < 2 ? "Dunes" : "Archipelago", isFirst ? aircraft : "Finch",
                        isFirst ? "Finch" : aircraft, seed);
        contest.Fight();
        own += contest.kills[isFirst ? 0 : 1];
        lost += contest.kills[isFirst ? 1 : 0];
    }
    state.counters["kills"] = own;
    state.counters["losses"] = lost;
    state.counters["ratio"] = own / lost;
    state.SetLabel(aircraft);
}
BENCHMARK(AircraftAgainstFinch)->DenseRange(0, std::size(Hangar) - 1)->Iterations(4)->Unit(benchmark::kSecond);

}  // namespace Corvane::Falvora
