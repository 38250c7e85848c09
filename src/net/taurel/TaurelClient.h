#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <thread>
#include <vector>

#include "core/Namespaces.h"
#include "engine/net/UdpSocket.h"
#include "net/taurel/Datagram.h"
#include "net/taurel/Delivery.h"

namespace Corvane::Falvora::Services::Taurel {

enum class TaurelStatus { Disconnected = 0, Connecting = 1, Connected = 2, Joined = 3 };

/// Why a link broke, as told to the main thread.
struct LinkFailure {
    std::string Kind;
    std::string Message;
};

/// The connection to the battle server. A thread of its own receives, acknowledges and sorts datagrams;
/// the main thread sends, and takes what has arrived once per frame:
///
///     client.Iterate();
///     while (PooledMessage message = client.DequeueMessage()) ...
///
/// All public operations are for the main thread.
class TaurelClient {
public:
    static constexpr double HEART_BEAT_INTERVAL = 1;
    static constexpr double PING_INTERVAL = 5;
    /// So many pings may go out without anything at all coming back; then the line is cut.
    static constexpr int MOST_UNANSWERED_PINGS = 4;

    /// `frameTime` gives the seconds of the current frame and is read on the main thread only.
    explicit TaurelClient(std::function<double()> frameTime) : _frameTime(std::move(frameTime)) {}
    ~TaurelClient() { Disconnect(); }

    /// Nothing if connected already. Throws ArgumentError if the address is not a numeric IPv4 one.
    void Connect(const std::string& ipAddr, int port);
    /// What has arrived and was not taken is lost.
    void Disconnect();
    /// The same without a word in the log. A failure that was not reported yet still will be.
    void Reset();
    /// Nothing arrives any more, and the next `Iterate` ends the link.
    void StopReadingThread();

    /// Sends resends, heartbeats and probes, and reports what went wrong since the last frame.
    /// Throws TaurelException, disconnected, if the server has not acknowledged something, or has been silent, for too
    /// long.
    void Iterate();

    /// An empty buffer for a payload.
    PooledMessage AllocateMessage() { return _bufferPool.AllocateBuffer(); }
    /// Throws IndexOutOfRangeError if the payload doesn't fit into a datagram.
    void Send(PooledMessage payload, std::uint8_t entityId, float battleTime, TaurelCommand command, TaurelFlags flags);
    void Send(PooledMessage payload, float battleTime, TaurelCommand command, TaurelFlags flags) {
        Send(std::move(payload), 0, battleTime, command, flags);
    }
    void Send(std::uint8_t entityId, float battleTime, TaurelCommand command, TaurelFlags flags) {
        Send(nullptr, entityId, battleTime, command, flags);
    }

    /// Datagrams have reached this machine that the reading thread has not taken yet.
    bool IsReceiving() const;
    int MessagesAvailable() const;
    /// The oldest one, read up to its order; none if there are no more.
    PooledMessage DequeueMessage();

    TaurelStatus Status() const { return _status; }
    /// The last round trip in milliseconds.
    int Ping() const { return _pingMilliseconds; }

    /// The link broke. Called by `Iterate` and `Send`, once for each link.
    std::function<void(const LinkFailure&)> OnInternalException = [](const LinkFailure&) {};

private:
    bool SendOrFail(std::span<const std::uint8_t> datagram);
    void Fail(const std::exception& error);
    std::optional<LinkFailure> TakeReadThreadFailure();

    // On the reading thread.
    void ReadUntilShutDown(Kite::UdpSocket& socket);
    void Process(PooledMessage message, Kite::UdpSocket& socket);
    void HandOver(PooledMessage message);

    std::function<double()> _frameTime;
    BufferPool _bufferPool;
    std::unique_ptr<Kite::UdpSocket> _socket;  // from Connect to Disconnect, as is the thread
    std::thread _readThread;

    std::uint32_t _reliableSendOrder = 1;
    std::uint32_t _unreliableSendOrder = 1;
    double _lastHeartbeatSent = 0;
    double _nextPingTime = 0;

    ArrivalOrder _arrivals;  // belongs to the reading thread while it runs

    // Never held together, nor while disconnecting.
    std::mutex _ackLock;
    UnacknowledgedMessages _waitingForAcknowledge;
    mutable std::mutex _messagesLock;
    std::vector<PooledMessage> _messages;
    std::size_t _nextMessage = 0;
    std::optional<LinkFailure> _readThreadFailure;  // under the messages' lock too

    std::atomic<TaurelStatus> _status = TaurelStatus::Disconnected;
    std::atomic<int> _pingMilliseconds = 0;
    std::atomic<std::int64_t> _bytesReceived = 0;
    std::atomic<int> _unansweredPings = 0;
    std::atomic<int> _unreadableDatagrams = 0;
};

}  // namespace Corvane::Falvora::Services::Taurel
