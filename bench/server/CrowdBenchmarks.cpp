#include <benchmark/benchmark.h>
#include <poll.h>

#include <algorithm>
#include <barrier>

#include "engine/base/Log.h"
#include "engine/net/UdpSocket.h"
#include "net/taurel/Datagram.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

using namespace Services::Taurel;

static double CrowdTime() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Does it for each number below the count, on so many threads.
static void ForEach(int count, int threadCount, const std::function<void(int)>& action) {
    std::vector<std::jthread> threads;
    for (int first = 0; first < threadCount; ++first) {
        threads.emplace_back([=, &action] {
            for (int number = first; number < count; number += threadCount) action(number);
        });
    }
}

/// Median and the slowest hundredth, in milliseconds.
static void Report(benchmark::State& state, std::vector<double>& seconds) {
    std::ranges::sort(seconds);
    state.counters["median_ms"] = 1000 * seconds.at(seconds.size() / 2);
    state.counters["99%_ms"] = 1000 * seconds.at(seconds.size() * 99 / 100);
}

class Crowd {
public:
    explicit Crowd(int count) : players(std::size_t(count)) {
        Kite::Log::ShowFrom(Kite::LogLevel::Error);
        std::string name = std::filesystem::temp_directory_path() / "crowd-XXXXXX";
        _folder = mkdtemp(name.data());
        _server = std::make_unique<LocalServer>(TestOptions(_folder));
        ForEach(count, 8, [this](int number) {
            auto& player = players[std::size_t(number)];
            player = std::make_unique<TestPlayer>(Address(), "player " + std::to_string(number));
            player->SignIn();
        });
    }
    ~Crowd() {
        players.clear();
        _server.reset();
        std::filesystem::remove_all(_folder);
    }
    const ServerAddress& Address() const { return _server->Address(); }

    std::vector<std::unique_ptr<TestPlayer>> players;

private:
    std::filesystem::path _folder;
    std::unique_ptr<LocalServer> _server;
};

/// Aim: 1,400 players, each with a command every two seconds, are answered within 100 ms, but for one in a hundred.
static void AnswerCommandChannels(benchmark::State& state) {
    constexpr int Threads = 8, Rounds = 5;
    constexpr double Pause = 2;
    const int count = int(state.range(0));
    Crowd crowd(count);
    for (auto _ : state) {
        auto waits = std::vector<std::vector<double>>(std::size_t(count));
        const double begin = CrowdTime();
        ForEach(count * Rounds, Threads, [&](int turn) {
            const auto number = std::size_t(turn % count);
            const double due = begin + Pause * turn / count;
            std::this_thread::sleep_for(std::chrono::duration<double>(due - CrowdTime()));
            crowd.players[number]->Ask(Request("PersonalOffers"), "PersonalOffers");
            waits[number].push_back(CrowdTime() - due);  // also what he waited for those before him
        });
        std::vector<double> all;
        for (const auto& own : waits) all.insert(all.end(), own.begin(), own.end());
        Report(state, all);
    }
}
BENCHMARK(AnswerCommandChannels)->Arg(1400)->Iterations(1)->Unit(benchmark::kSecond);

/// One who flies in a battle, as the relay sees him.
class CrowdPilot {
public:
    CrowdPilot(TestPlayer& player, int relay) : _player(player.Id()) {
        player.Tell(Request("RoomSearch").Parameter("room_type", 5));
        _pass = player.WaitFor("RoomJoined", 30)["int_unique_id"];
        _link.Connect("127.0.0.1", relay);
    }

    int Descriptor() const { return _link.Descriptor(); }

    void Greet() {
        SendReliable(TaurelCommand::HiThere, [this](MessageBuffer& message) {
            message.Write(std::int32_t(_player));
            message.Write(std::int32_t(_pass));
        });
        SendReliable(TaurelCommand::PleaseEmit, [](MessageBuffer& message) {
            message.Write(std::uint8_t(0));
            WriteState(message);
        });
    }

    void TellState() {
        MessageBuffer message(BufferPool::MESSAGE_BUFFER_SIZE);
        DataHeader{TaurelFlags::None, ++_states, 0, _aircraft, TaurelCommand::ObjectState}.WriteTo(message);
        WriteState(message);
        _link.Send(message.Written());
    }

    /// Acknowledges what has come, and notes how late the others' states are.
    void Receive(std::vector<double>& late) {
        while (_link.HasDatagram()) {
            std::vector<std::uint8_t> datagram(BufferPool::MESSAGE_BUFFER_SIZE);
            datagram.resize(_link.Receive(datagram).value());
            MessageBuffer message(std::move(datagram));
            if (message.Written().size() < ProtocolOffsets::HEADER_LENGTH) continue;
            const DataHeader header = DataHeader::ReadFrom(message);
            if (Has(header.Flags, TaurelFlags::Reliable))
                _link.Send(MakeAcknowledgement(TaurelFlags::None, header.Order));
            if (header.Command == TaurelCommand::Emitted && message.ReadInt() == _player) _aircraft = header.EntityId;
            if (header.Command != TaurelCommand::ObjectState) continue;
            double sentAt;
            std::memcpy(&sentAt, &message.Written().last(sizeof sentAt).front(), sizeof sentAt);
            late.push_back(CrowdTime() - sentAt);
        }
    }
    bool IsFlying() const { return _aircraft != 0; }

private:
    void SendReliable(TaurelCommand command, const std::function<void(MessageBuffer&)>& write) {
        MessageBuffer message(BufferPool::MESSAGE_BUFFER_SIZE);
        DataHeader{TaurelFlags::Reliable, ++_commands, 0, 0, command}.WriteTo(message);
        write(message);
        _link.Send(message.Written());
    }
    /// Position, rotation and time, and behind them when that was.
    static void WriteState(MessageBuffer& message) {
        for (int index = 0; index < 7; ++index) message.Write(0.0f);
        const double now = CrowdTime();
        message.WriteBytes({reinterpret_cast<const std::uint8_t*>(&now), sizeof now});
    }

    const int _player;
    int _pass;
    Kite::UdpSocket _link;
    std::uint8_t _aircraft = 0;
    std::uint32_t _commands = 0, _states = 0;
};

/// Aim: 800 players in battles of ten, each with ten states a second, see the others within 50 ms, but for one state in
/// a hundred, and none gets lost.
static void RelayStates(benchmark::State& state) {
    constexpr int Threads = 4, BattleSize = 10, StatesPerSecond = 10, Seconds = 5;
    const int count = int(state.range(0));
    Crowd crowd(count);
    std::vector<std::unique_ptr<CrowdPilot>> pilots;
    for (auto& player : crowd.players) pilots.push_back(std::make_unique<CrowdPilot>(*player, crowd.Address().relay));

    for (auto _ : state) {
        std::barrier together(Threads);
        std::vector<std::vector<double>> late(Threads);
        ForEach(Threads, Threads, [&](int thread) {
            std::vector<CrowdPilot*> own;
            std::vector<pollfd> descriptors;
            for (std::size_t index = std::size_t(thread); index < pilots.size(); index += Threads) {
                own.push_back(pilots[index].get());
                descriptors.push_back({own.back()->Descriptor(), POLLIN, 0});
            }
            const auto receive = [&](int milliseconds) {
                poll(descriptors.data(), descriptors.size(), milliseconds);
                for (std::size_t index = 0; index < own.size(); ++index) {
                    if (descriptors[index].revents) own[index]->Receive(late[std::size_t(thread)]);
                }
            };
            for (CrowdPilot* pilot : own) pilot->Greet();
            while (!std::ranges::all_of(own, &CrowdPilot::IsFlying)) receive(10);
            together.arrive_and_wait();

            const double begin = CrowdTime();
            const std::size_t all = own.size() * StatesPerSecond * Seconds;
            for (std::size_t told = 0; told < all;) {
                const double due = (CrowdTime() - begin) * StatesPerSecond * double(own.size());
                for (; told < all && double(told) <= due; ++told) own[told % own.size()]->TellState();
                receive(1);
            }
            for (const double end = CrowdTime() + 1; CrowdTime() < end;) receive(10);
        });
        std::vector<double> all;
        for (const auto& own : late) all.insert(all.end(), own.begin(), own.end());
        const double expected = double(count) * (BattleSize - 1) * StatesPerSecond * Seconds;
        state.counters["lost_%"] = 100 * (1 - double(all.size()) / expected);
        Report(state, all);
    }
}
BENCHMARK(RelayStates)->Arg(800)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace Corvane::Falvora::Server
