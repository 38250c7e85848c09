#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "engine/base/Log.h"
#include "tests/TestWorld.h"
#include "tests/battle/TestEntities.h"

namespace Corvane::Falvora {

using Taurel::DataHeader;
using Taurel::TaurelCommand;
using Taurel::TaurelFlags;

/// Aim: under 0.2 ms for a frame of a crowded battle: 40 entities of others, each with 5 new states, found, read and
/// placed.
static void BattleFrameWith200States(benchmark::State& state) {
    constexpr int Entities = 40, States = 200;
    Log::ShowFrom(LogLevel::Error);
    TestWorld world;
    auto& updater = world.Create("Updater").Add<Updater>();
    UdpSocket server;
    server.Bind("127.0.0.1", 0);
    TaurelService service(updater);
    TestEntities entities(world, service);
    service.Connect("127.0.0.1", server.Port(), 1, 1);
    std::uint8_t hello[128];
    UdpAddress client;
    server.ReceiveFrom(hello, client, 5);
    server.SendTo(Taurel::MakeAcknowledgement(TaurelFlags::Acknowledge, 1), client);

    std::uint32_t order = 0, states = 0;
    Taurel::MessageBuffer message(Taurel::BufferPool::MESSAGE_BUFFER_SIZE);
    auto send = [&](TaurelFlags flags, std::uint32_t number, int entity, TaurelCommand command, auto writePayload) {
        message.Reset();
        DataHeader{flags, number, 0, std::uint8_t(entity), command}.WriteTo(message);
        writePayload();
        message.Write(Vector3(float(states), 2000, 0));
        message.Write(Vector3(0, 90, 0));
        message.Write(service.BattleTime());
        server.SendTo(message.Written(), client);
    };
    for (int i = 0; i < Entities; ++i) {
        send(TaurelFlags::Reliable, ++order, i, TaurelCommand::Emitted, [&] {
            message.Write(std::int32_t(2));
            message.Write(std::int32_t(2));
            message.Write(std::uint8_t(1));
            message.Write(std::uint8_t(0));
        });
        while (!service.GetEntity(std::uint8_t(i))) world.Frame(0);
    }

    for (auto _ : state) {
        for (int i = 0; i < States; ++i) {
            send(TaurelFlags::None, ++states, i % Entities, TaurelCommand::ObjectState, [] {});
            if (i % 50 == 49)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the system drops what piles up
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        auto start = std::chrono::steady_clock::now();
        service.Update(0.02f);
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    service.Dispose();
}
BENCHMARK(BattleFrameWith200States)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace Corvane::Falvora
