#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <deque>
#include <span>
#include <vector>

#include "core/Namespaces.h"
#include "net/taurel/MessageBuffer.h"
#include "net/taurel/TaurelException.h"

/// What makes datagrams reliable: each end of a link has one of each of these.
namespace Corvane::Falvora::Services::Taurel {

/// Hands on what arrives: reliable datagrams once each and in order, unreliable ones
/// unless a newer one of the same entity was there before.
class ArrivalOrder {
public:
    /// How far ahead of a missing datagram others may arrive.
    static constexpr int AHEAD_OF_TIME_QUEUE = 2048;

    ArrivalOrder() : _aheadOfTimePackets(AHEAD_OF_TIME_QUEUE) {}

    /// Calls `deliver` for every message whose turn has come. Throws TaurelException if this one is too far ahead.
    template <typename Deliver>
    void TakeReliable(std::uint32_t order, PooledMessage message, Deliver&& deliver) {
        if (order <= _consistentReliableOrder) return;  // another copy
        if (order - _consistentReliableOrder > AHEAD_OF_TIME_QUEUE) {
            throw TaurelException("Ahead queue overloeded! History is inconsistent.");
        }
        SlotOf(order) = std::move(message);
        while (PooledMessage& next = SlotOf(_consistentReliableOrder + 1)) {
            _consistentReliableOrder++;
            deliver(std::move(next));
        }
    }

    /// False for an unreliable datagram that comes too late. That another entity's has overtaken it doesn't count: an
    /// entity at rest soon stops repeating its state, and would be seen wrongly for good.
    bool TakeUnreliable(std::uint32_t order, std::uint8_t entityId) {
        if (order <= _incomingUnreliableOrders[entityId]) return false;
        _incomingUnreliableOrders[entityId] = order;
        return true;
    }

    std::uint32_t LastReliable() const { return _consistentReliableOrder; }
    std::uint32_t LastUnreliable() const { return std::ranges::max(_incomingUnreliableOrders); }

    void Reset() { *this = ArrivalOrder(); }

private:
    PooledMessage& SlotOf(std::uint32_t order) { return _aheadOfTimePackets[order % AHEAD_OF_TIME_QUEUE]; }

    std::vector<PooledMessage> _aheadOfTimePackets;
    std::uint32_t _consistentReliableOrder = 0;                  // the last one handed on
    std::array<std::uint32_t, 256> _incomingUnreliableOrders{};  // by entity
};

/// Keeps the reliable datagrams until the other end has acknowledged them, and those back for which it has no room yet.
class UnacknowledgedMessages {
public:
    static constexpr double REPEAT_INTERVAL = 0.2;
    static constexpr double TIMEOUT_INTERVAL = 15;

    /// Orders only grow. Calls `send` at once if the other end has room for it.
    template <typename Send>
    void Add(PooledMessage message, double now, Send&& send) {
        message->SentTime = now;  // also if it has to wait: nobody may fall behind without end
        _waiting.push_back(std::move(message));
        SendWaiting(now, send);
    }
    void Acknowledge(std::uint32_t order);

    /// Calls `send` for the oldest messages that have waited long enough, and for those that find room now. Throws
    /// TaurelException if one of them has waited too long.
    template <typename Send>
    void Resend(double now, Send&& send) {
        for (PooledMessage& message : std::span(_sent).first(std::min(_sent.size(), MOST_REPEATED))) {
            if (now - message->SentTime > TIMEOUT_INTERVAL) throw TaurelException("reliable command timed out");
            if (now - message->ResentTime <= REPEAT_INTERVAL) continue;
            message->ResentTime = now;
            send(*message);
        }
        SendWaiting(now, send);
    }

    void Clear() {
        _sent.clear();
        _waiting.clear();
    }

private:
    /// The other end keeps only so many that arrive ahead of a missing one.
    static constexpr std::uint32_t MOST_AHEAD = ArrivalOrder::AHEAD_OF_TIME_QUEUE / 2;
    /// At a time. Whoever answers soon gets the next ones, and whoever never does costs little.
    static constexpr std::size_t MOST_REPEATED = 100;

    template <typename Send>
    void SendWaiting(double now, Send&& send) {
        while (!_waiting.empty() && (_sent.empty() || _waiting.front()->Order - _sent.front()->Order < MOST_AHEAD)) {
            MessageBuffer& message = *_sent.emplace_back(std::move(_waiting.front()));
            _waiting.pop_front();
            message.ResentTime = now;
            send(message);
        }
    }

    std::vector<PooledMessage> _sent;  // the oldest first
    std::deque<PooledMessage> _waiting;
};

}  // namespace Corvane::Falvora::Services::Taurel
