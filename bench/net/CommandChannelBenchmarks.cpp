#include <benchmark/benchmark.h>

#include "engine/net/TcpSocket.h"
#include "net/vessik/MessageBuffer.h"

namespace Corvane::Falvora::Services::Vessik {

/// Aim: 100,000 messages a second.
static void SealAndFrameMessageOf200Bytes(benchmark::State& state) {
    FrameWriter writer;
    ConnectionKey key{};
    std::string text(200, 'x');
    for (auto _ : state) benchmark::DoNotOptimize(writer.Write(text, HeaderFlags::Encrypted, key).data());
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(SealAndFrameMessageOf200Bytes);

/// A busy server's messages, joined on their way over a real connection: sealed, cut out and opened.
static void Carry100SealedMessagesOf200Bytes(benchmark::State& state) {
    constexpr int count = 100;
    TcpListener listener("127.0.0.1", 0);
    TcpSocket client;
    client.ConnectAndWait("127.0.0.1", listener.Port());
    TcpSocket server = std::move(*listener.Accept(5));
    MessageBuffer reader(client);
    FrameWriter writer;
    ConnectionKey key{};
    std::string text(200, 'x');
    std::vector<std::uint8_t> joined;
    for (auto _ : state) {
        joined.clear();
        for (int i = 0; i < count; i++) {
            ByteView frame = writer.Write(text, HeaderFlags::Encrypted, key);
            joined.insert(joined.end(), frame.begin(), frame.end());
        }
        server.Send(joined);
        for (int i = 0; i < count; i++) {
            while (!reader.HasDecryptedMessages()) reader.IterateEncryptedReader();
            benchmark::DoNotOptimize(reader.DequeueDecryptedMessage());
        }
    }
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(Carry100SealedMessagesOf200Bytes);

}  // namespace Corvane::Falvora::Services::Vessik
