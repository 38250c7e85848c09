#include <benchmark/benchmark.h>

#include "engine/net/TcpSocket.h"
#include "net/vessik/MessageBuffer.h"

using namespace Kite;
using namespace Corvane::Falvora::Services::Vessik;

/// Aim: 100,000 messages a second.
static void SealAndFrameMessageOf200Bytes(benchmark::State& state) {
    FrameWriter writer;
    ConnectionKey key{};
    std::string text(200, 'x');
    for (auto _ : state) benchmark::DoNotOptimize(writer.Write(text, HeaderFlags::Encrypted, key).data());
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(SealAndFrameMessageOf200Bytes);

/// The whole way over a real connection: seal, send, receive, cut out, open.
static void CarrySealedMessageOf200Bytes(benchmark::State& state) {
    TcpListener listener("127.0.0.1", 0);
    TcpSocket client;
    client.ConnectAndWait("127.0.0.1", listener.Port());
    TcpSocket server = std::move(*listener.Accept(5));
    MessageBuffer reader(server);
    FrameWriter writer;
    ConnectionKey key{};
    std::string text(200, 'x');
    for (auto _ : state) {
        client.Send(writer.Write(text, HeaderFlags::Encrypted, key));
        while (!reader.HasDecryptedMessages()) reader.IterateEncryptedReader();
        benchmark::DoNotOptimize(reader.DequeueDecryptedMessage());
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(CarrySealedMessageOf200Bytes);
