#pragma once

#include <list>

#include "battle/BattleUnitsHolder.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/RoomManager.h"
#include "net/TaurelService.h"
#include "server/Server.h"
#include "tests/server/GameRun.h"

namespace Corvane::Falvora {

/// One of several whole games in a test. Whatever is asked of it makes its world the current one.
class OnlineClient : public Server::GameRun {
public:
    using GameRun::GameRun;

    /// A service of the running scene, or of the whole run.
    template <class T>
    T& Service() {
        game.world.MakeCurrent();
        return SceneContext().Resolve<T>();
    }
    RoomManager& Room() { return Service<RoomManager>(); }
    BattleUnitsHolder& Units() { return Service<BattleUnitsHolder>(); }
    int Id() { return Service<PlayerProfile>().Id(); }
    /// The latest of that user as this client has it, or none.
    Unit* UnitOf(int userId) { return IsInBattle() ? Units().GetAnyUnitOf(userId) : nullptr; }
    Unit* Player() { return UnitOf(Id()); }

    bool IsInBattle() { return SceneContext().Has<TaurelService>(); }
    bool Shows(UiPanel panel) { return game.world.rootContext && Panels() && Panels()->CurrentState() == panel; }

    /// As while the phone rings: time passes, but it has no frames. The first one afterwards is as long as that.
    bool isFrozen = false;
    float secondsMissed = 0;

private:
    Context& SceneContext() {
        Context* context = game.world.scenes->Active().context;
        return context ? *context : *game.world.rootContext;
    }
};

/// The real server and any number of whole clients, on real sockets but with one time that the test turns: a slow
/// machine changes nothing of what they see.
class OnlineBattleTest : public FolderTest {
protected:
    static constexpr float Fine = 1.0f / 30, Coarse = 0.1f;  // seconds of a frame

    /// Change `options` before the first.
    OnlineClient& AddClient() {
        if (!server) {
            options.clock = Server::Clock(_serverClock);
            server = std::make_unique<Server::GameServer>(options);
        }
        const auto device = folder / ("device" + std::to_string(++_deviceCount));
        std::filesystem::create_directory(device);
        OnlineClient& client =
            clients.emplace_back(device, folder, Server::ServerAddress(server->Announcement()).gateway);
        // A guest is known by the moment of his first start, so no two devices may show the same time.
        constexpr std::int64_t Hour = 36'000'000'000;
        client.clock->startTicks += _deviceCount * Hour;
        EXPECT_TRUE(Await([&] { return client.Shows(UiPanel::MainMenu); }));
        return client;
    }
    void Remove(OnlineClient& client) {
        client.game.world.MakeCurrent();
        clients.remove_if([&](const OnlineClient& each) { return &each == &client; });
    }

    /// Until all of them are in the air, for everybody.
    bool Join(std::initializer_list<OnlineClient*> players, VessikRoomType mode = VessikRoomType::BeginnerTdm) {
        const auto isSeen = [this](OnlineClient* player) {
            return std::ranges::all_of(clients,
                                       [&](auto& each) { return !each.IsInBattle() || each.UnitOf(player->Id()); });
        };
        for (OnlineClient* player : players) player->Room().SearchRandomGame(mode);
        return Await([&] { return std::ranges::all_of(players, &OnlineClient::IsInBattle); }) &&
               PlayUntil([&] { return std::ranges::all_of(players, isSeen); }, 30, Coarse);
    }

    void Frame(float seconds) {
        constexpr double ServerStep = 0.01;
        const int steps = int(std::ceil(seconds / ServerStep));
        for (int step = 0; step < steps && server; ++step) {
            _serverClock->seconds += double(seconds) / steps;
            if (!isLineCut) server->Update();
        }
        for (OnlineClient& client : clients) {
            if (client.isFrozen) {
                client.secondsMissed += seconds;
                continue;
            }
            while (client.game.world.rootContext && client.IsInBattle() &&
                   client.Service<TaurelService>().IsReceiving())
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            client.Frame(seconds + std::exchange(client.secondsMissed, 0.0f));
        }
    }
    /// False if it hasn't come true within so many seconds of the game.
    bool PlayUntil(const std::function<bool()>& isTrue, float seconds, float frame = Fine) {
        for (; seconds > 0; seconds -= frame) {
            if (isTrue()) return true;
            Frame(frame);
        }
        return isTrue();
    }
    void Play(float seconds, float frame = Fine) {
        PlayUntil([] { return false; }, seconds, frame);
    }
    /// For what takes the machine's own time, such as signing in and loading.
    bool Await(const std::function<bool()>& isTrue) {
        for (int frames = 0; frames < 20000 && !isTrue(); ++frames) {
            Frame(0.02f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isTrue();
    }

    void ExpectNoErrors() {
        for (auto& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
    }
    void TearDown() override {
        while (!clients.empty()) Remove(clients.back());
    }

    LogCapture log;
    Server::Options options = Server::TestOptions(folder);
    std::unique_ptr<Server::GameServer> server;
    bool isLineCut = false;  // the server hears and says nothing
    std::list<OnlineClient> clients;

private:
    std::shared_ptr<ManualClock> _serverClock = std::make_shared<ManualClock>();
    int _deviceCount = 0;
};

// What a test does in one of them.

inline constexpr int ShipOfTeam0 = -10, ShipOfTeam1 = -20;

/// A hit whose damage nobody draws anew. Others believe it only of a unit that is this client's own.
inline void Ram(Unit& victim, int attackerId, float share) {
    victim.EventsManager().Hit(
        std::make_shared<HitData>(HitData{.AttackerId = attackerId,
                                          .TargetId = victim.UserId(),
                                          .WeaponKey = HitData::COLLISION_DAMAGE_ID,
                                          .Damage = share * victim.Data()->Status().MaxHealth()}));
}

inline std::vector<Unit*> GunsOf(OnlineClient& client, int ship) {
    std::vector<Unit*> guns;
    for (auto& unit : client.Units().GetUnitsById(ship))
        if (unit->StructureData()) guns.push_back(unit.Get());
    return guns;
}

inline Unit* ShipOf(OnlineClient& client, int ship) {
    for (auto& unit : client.Units().GetUnitsById(ship))
        if (unit->MothershipData()) return unit.Get();
    return nullptr;
}

}  // namespace Corvane::Falvora
