/*
 * Runs a datagram link on two threads: one receives, answers and sorts what comes in, while the
 * main thread sends, resends and watches for silence. An arriving message goes from
 * ReadUntilShutDown through Process and HandOver into a queue that DequeueMessage empties. Errors
 * on the reading thread are stored for the main thread to report. Tearing down joins the reading
 * thread before the shared state is cleared, so it must not happen under a lock which that thread
 * may want.
 */
#include "net/taurel/TaurelClient.h"

#include <algorithm>

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/TickCount.h"
#include "engine/net/SocketError.h"

namespace Corvane::Falvora::Services::Taurel {

using namespace Kite;

void TaurelClient::Connect(const std::string& ipAddr, int port) {
    if (_status == TaurelStatus::Connected) return;
    Disconnect();

    auto socket = std::make_unique<UdpSocket>();
    socket->Connect(ipAddr, port);
    constexpr int WholeWindow = 1 << 20;  // after a pause the server sends all that there is room for at once
    socket->SetBufferSizes(WholeWindow);
    // Stored only once it is set up: if an earlier step throws, the client stays disconnected. The
    // status is set before the thread starts, since the thread may raise it to Connected at once.
    _socket = std::move(socket);
    _status = TaurelStatus::Connecting;
    _readThread = std::thread([this] { ReadUntilShutDown(*_socket); });
}

void TaurelClient::Disconnect() {
    if (!_socket) return;
    // Must come before the log, because the arrival counters belong to the reading thread while it
    // runs.
    StopReadingThread();
    Log::Information("Disconnecting Taurel: " + std::to_string(_reliableSendOrder) + " reliable sent; " +
                     std::to_string(_unreliableSendOrder) + " unreliable sent; " +
                     std::to_string(_arrivals.LastReliable()) + " reliable received; " +
                     std::to_string(_arrivals.LastUnreliable()) + " unreliable received; " +
                     std::to_string(_bytesReceived) + " total bytes received; ");

    Reset();
}

void TaurelClient::StopReadingThread() {
    if (!_readThread.joinable()) return;
    // Ends the wait in WriteFromSocket; without it the join could wait forever.
    _socket->Shutdown();
    _readThread.join();
}

void TaurelClient::Reset() {
    StopReadingThread();
    _socket.reset();
    _status = TaurelStatus::Disconnected;
    _waitingForAcknowledge.Clear();
    _messages.clear();
    _nextMessage = 0;
    _arrivals.Reset();
    _reliableSendOrder = _unreliableSendOrder = 1;
}

void TaurelClient::Iterate() {
    if (_status == TaurelStatus::Disconnected) Disconnect();  // the reading thread has given up

    double now = _frameTime();
    try {
        // Released when the try block is left, before a handler disconnects. Otherwise the reading
        // thread could wait for this lock in Process while the join waits for that thread.
        std::lock_guard lock(_ackLock);
        _waitingForAcknowledge.Resend(now, [this](const MessageBuffer& message) { _socket->Send(message.Written()); });
    } catch (const SocketError& error) {
        return Fail(error);
    } catch (const TaurelException&) {
        Disconnect();
        throw;
    }

    if (int count = _unreadableDatagrams.exchange(0)) {
        Log::Warning("Battle link: dropped " + std::to_string(count) + " datagrams that are too short");
    }
    // Comes before the status check, because a link that has failed is no longer Connected.
    if (auto failure = TakeReadThreadFailure()) OnInternalException(*failure);

    if (_status != TaurelStatus::Connected) return;
    if (now - _lastHeartbeatSent >= HEART_BEAT_INTERVAL) {
        if (!SendOrFail(MakeHeartbeat())) return;
        _lastHeartbeatSent = now;
    }
    if (now < _nextPingTime) return;
    // From a count of zero, pings go out at 0, 5, 10 and 15 seconds; the one due at 20 finds the
    // count at 4 and cuts the line instead. Process sets the count back to zero for a datagram of
    // our version.
    if (_unansweredPings++ == MOST_UNANSWERED_PINGS) {
        Disconnect();
        throw TaurelException("the server is silent");
    }
    if (SendOrFail(MakePing(TickCount()))) _nextPingTime = now + PING_INTERVAL;
}

void TaurelClient::Send(PooledMessage payload, std::uint8_t entityId, float battleTime, TaurelCommand command,
                        TaurelFlags flags) {
    if (_status == TaurelStatus::Disconnected) {
        Log::Error("Trying to send message " + EnumToText(command) + ", but status is " +
                   EnumToText(TaurelStatus::Disconnected));
        return;
    }
    bool isReliable = Has(flags, TaurelFlags::Reliable);
    // A reference, so that the increment below moves the counter of the chosen kind.
    std::uint32_t& nextOrder = isReliable ? _reliableSendOrder : _unreliableSendOrder;

    PooledMessage message = _bufferPool.AllocateBuffer();
    DataHeader{flags, nextOrder, ToBattleMilliseconds(battleTime), entityId, command}.WriteTo(*message);
    if (payload) message->Write(*payload);
    message->Order = nextOrder++;  // only now: a payload that doesn't fit must not leave a gap

    if (!isReliable) {
        SendOrFail(message->Written());
        return;
    }
    try {
        std::lock_guard lock(_ackLock);
        _waitingForAcknowledge.Add(std::move(message), _frameTime(),
                                   [this](const MessageBuffer& sent) { _socket->Send(sent.Written()); });
    } catch (const SocketError& error) {
        Fail(error);
    }
}

bool TaurelClient::SendOrFail(std::span<const std::uint8_t> datagram) {
    try {
        _socket->Send(datagram);
        return true;
    } catch (const SocketError& error) {
        Fail(error);
        return false;
    }
}

void TaurelClient::Fail(const std::exception& error) {
    LinkFailure failure{KindOf(error), error.what()};
    // Joins the reading thread, so its failure, if any, is final when it is taken below. Taking it
    // also keeps Iterate from reporting it a second time.
    Disconnect();
    // The reading thread may have met the same trouble, or known more.
    OnInternalException(TakeReadThreadFailure().value_or(failure));
}

std::optional<LinkFailure> TaurelClient::TakeReadThreadFailure() {
    std::lock_guard lock(_messagesLock);
    return std::exchange(_readThreadFailure, std::nullopt);
}

bool TaurelClient::IsReceiving() const {
    return _socket && _status != TaurelStatus::Disconnected && _socket->HasDatagram();
}

int TaurelClient::MessagesAvailable() const {
    std::lock_guard lock(_messagesLock);
    return int(_messages.size() - _nextMessage);
}

PooledMessage TaurelClient::DequeueMessage() {
    std::lock_guard lock(_messagesLock);
    if (_nextMessage == _messages.size()) return nullptr;
    // An index moves on instead of the vector being shifted. With three queued and two taken it is
    // 2, leaving one available; taking the third clears the vector and sets the index back to 0.
    PooledMessage message = std::move(_messages[_nextMessage++]);
    if (_nextMessage == _messages.size()) {
        _messages.clear();
        _nextMessage = 0;
    }
    return message;
}

void TaurelClient::ReadUntilShutDown(UdpSocket& socket) {
    try {
        while (true) {
            PooledMessage message = _bufferPool.AllocateBuffer();
            if (!message->WriteFromSocket(socket)) break;
            message->ReceiveTickTime = TickCount();
            _bytesReceived += message->WrittenData();
            Process(std::move(message), socket);
        }
    } catch (const std::exception& error) {
        std::lock_guard lock(_messagesLock);
        _status = TaurelStatus::Disconnected;  // before anybody hears of it
        _readThreadFailure = LinkFailure{KindOf(error), error.what()};
    }
    _status = TaurelStatus::Disconnected;
}

void TaurelClient::Process(PooledMessage message, UdpSocket& socket) {
    if (!IsLongEnough(*message)) {
        _unreadableDatagrams++;
        return;
    }
    if (!HasOurVersion(*message)) return;
    _unansweredPings = 0;
    _status = TaurelStatus::Connected;

    message->SetReadIndex(ProtocolOffsets::FLAGS);
    TaurelFlags flags = TaurelFlags(message->ReadByte());
    if (Has(flags, TaurelFlags::Heartbeat)) return;
    if (Has(flags, TaurelFlags::Pong)) {
        // Unsigned subtraction survives a wrap of the tick counter: sent at 0xFFFFFFF0 and back at
        // 0x10 gives 0x20, or 32 ms.
        _pingMilliseconds = std::int32_t(std::uint32_t(TickCount()) - message->ReadUint());
        return;
    }
    if (Has(flags, TaurelFlags::Ping)) {
        // The ping's own buffer goes back with just the flags byte replaced, so the sender gets
        // the rest unchanged.
        message->ByteArray()[ProtocolOffsets::FLAGS] = std::uint8_t(TaurelFlags::Pong);
        socket.Send(message->Written());
        return;
    }
    if (Has(flags, TaurelFlags::Refused)) throw TaurelException("connection refused");

    std::uint32_t order = message->ReadUint();
    if (Has(flags, TaurelFlags::Acknowledge)) {
        std::lock_guard lock(_ackLock);
        _waitingForAcknowledge.Acknowledge(order);
    } else if (Has(flags, TaurelFlags::Reliable)) {
        // Sent before the order is looked at, so a repeated message is acknowledged too, in case
        // the earlier acknowledgement was lost.
        socket.Send(MakeAcknowledgement(flags, order));
        _arrivals.TakeReliable(order, std::move(message), [this](PooledMessage next) { HandOver(std::move(next)); });
    } else if (_arrivals.TakeUnreliable(order, message->ReadByte(ProtocolOffsets::ENTITY_ID))) {
        HandOver(std::move(message));
    }
}

void TaurelClient::HandOver(PooledMessage message) {
    std::lock_guard lock(_messagesLock);
    _messages.push_back(std::move(message));
}

}  // namespace Corvane::Falvora::Services::Taurel
