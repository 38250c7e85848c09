#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/net/UdpSocket.h"
#include "net/taurel/TaurelClient.h"

namespace Corvane::Falvora::Services::Taurel {

/// The state of an aircraft, as one datagram.
static void WriteAircraftState(MessageBuffer& message, std::uint32_t order) {
    DataHeader{TaurelFlags::None, order, 12'345, 5, TaurelCommand::ObjectState}.WriteTo(message);
    message.Write(Vector3(100, 2000, -3000));
    message.Write(Vector3(10, 20, 30));
    message.Write(12.345f);
    for (int i = 0; i < 12; i++) message.Write(float(i));
}

static float ReadAircraftState(MessageBuffer& message) {
    DataHeader header = DataHeader::ReadFrom(message);
    float sum = float(header.Time) + message.ReadVector3().x + message.ReadVector3().y + message.ReadFloat();
    for (int i = 0; i < 12; i++) sum += message.ReadFloat();
    return sum;
}

/// Aim: under 200 ns.
static void ReadDatagram(benchmark::State& state) {
    MessageBuffer message(BufferPool::MESSAGE_BUFFER_SIZE);
    WriteAircraftState(message, 1);
    for (auto _ : state) benchmark::DoNotOptimize(ReadAircraftState(message));
}
BENCHMARK(ReadDatagram);

/// Aim: under 0.2 ms for a frame's 200 datagrams, received by the link and waiting.
static void Drain200Datagrams(benchmark::State& state) {
    constexpr int count = 200;
    UdpSocket server;
    server.Bind("127.0.0.1", 0);
    TaurelClient client([] { return 0.0; });
    client.Connect("127.0.0.1", server.Port());
    client.Send(1, 0, TaurelCommand::ObjectState, TaurelFlags::None);
    std::uint8_t hello[128];
    UdpAddress address;
    server.ReceiveFrom(hello, address, 5);

    std::uint32_t order = 0;
    MessageBuffer message(BufferPool::MESSAGE_BUFFER_SIZE);
    for (auto _ : state) {
        for (int i = 1; i <= count; i++) {
            message.Reset();
            WriteAircraftState(message, ++order);
            server.SendTo(message.Written(), address);
            while (client.MessagesAvailable() < i - 50) std::this_thread::yield();  // the system drops what piles up
        }
        while (client.MessagesAvailable() < count) std::this_thread::yield();

        auto start = std::chrono::steady_clock::now();
        while (PooledMessage next = client.DequeueMessage()) benchmark::DoNotOptimize(ReadAircraftState(*next));
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}
BENCHMARK(Drain200Datagrams)->UseManualTime()->Iterations(500);

}  // namespace Corvane::Falvora::Services::Taurel
