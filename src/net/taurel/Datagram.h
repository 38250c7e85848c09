#pragma once

#include <array>
#include <cstdint>

#include "core/Namespaces.h"
#include "net/taurel/MessageBuffer.h"

/// What the battle link's datagrams look like. The client and the battle server share it.
namespace Corvane::Falvora::Services::Taurel {

inline constexpr std::uint16_t PROTOCOL_VERSION = 10;

/// A datagram without any of them is unreliable data.
enum class TaurelFlags : std::uint8_t {
    None = 0,
    Reliable = 1,     // sent again until it is acknowledged
    Refused = 2,      // the server doesn't want this client
    Acknowledge = 4,  // answers a reliable datagram
    Heartbeat = 8,
    Ping = 16,  // to be sent back as Pong
    Pong = 32
};

constexpr TaurelFlags operator|(TaurelFlags a, TaurelFlags b) {
    return TaurelFlags(std::uint8_t(a) | std::uint8_t(b));
}
constexpr bool Has(TaurelFlags flags, TaurelFlags flag) {
    return std::uint8_t(flags) & std::uint8_t(flag);
}

/// Below 80: to an entity. From 80: to the server. From 160: to the client.
enum class TaurelCommand : std::uint8_t {
    ObjectState = 0,
    PlayerRespawn = 1,
    Hit = 2,
    Die = 3,
    Spawn = 4,
    UseRocketTrap = 5,
    MothershipWeakened = 6,
    PrepareTeleport = 21,
    PingReport = 64,
    HiThere = 80,
    PleaseEmit = 81,
    PleaseDestroy = 82,
    PleaseAssignStaticEntities = 83,
    PleaseEmitOwnerless = 84,
    Welcome = 160,
    Emitted = 161,
    Destroyed = 162
};

/// Where things stand in a datagram.
namespace ProtocolOffsets {

inline constexpr int VERSION = 0;
inline constexpr int FLAGS = 2;
inline constexpr int ORDER = 3;
inline constexpr int TIME = 7;
inline constexpr int ENTITY_ID = 11;
inline constexpr int COMMAND = 12;
inline constexpr int HEADER_LENGTH = 13;

inline constexpr int PLZ_EMIT_FINGERPRINT_INDEX = 13;
inline constexpr int EMITTED_OWNER = 13;
inline constexpr int EMITTED_CREATOR = 17;
inline constexpr int EMITTED_INIT_DATA_LENGTH_INDEX = 21;

// Behind creation data of that length.
constexpr int CalculateEmittedStatePayloadIndex(int initDataLength) {
    return initDataLength + 22;
}
constexpr int CalculateEmittedPositionIndex(int initDataLength) {
    return initDataLength + 22;
}
constexpr int CalculateEmittedRotationIndex(int initDataLength) {
    return initDataLength + 34;
}

}  // namespace ProtocolOffsets

/// What stands before the payload of a data datagram.
struct DataHeader {
    TaurelFlags Flags = TaurelFlags::None;
    std::uint32_t Order = 0;  // reliable and unreliable ones are counted apart, each from 1
    std::uint32_t Time = 0;   // milliseconds of the battle
    std::uint8_t EntityId = 0;
    TaurelCommand Command = TaurelCommand::ObjectState;

    /// The buffer is empty before and stands at the payload afterwards, when writing and when reading.
    void WriteTo(MessageBuffer& message) const;
    static DataHeader ReadFrom(MessageBuffer& message);
};

/// Negative times wrap, as the wire has it.
std::uint32_t ToBattleMilliseconds(float seconds);

std::array<std::uint8_t, 3> MakeHeartbeat();
std::array<std::uint8_t, 3> MakeRefusal();
std::array<std::uint8_t, 7> MakePing(std::int32_t tickCount);
std::array<std::uint8_t, 7> MakeAcknowledgement(TaurelFlags flags, std::uint32_t order);

/// Holds the header that its flags announce.
bool IsLongEnough(const MessageBuffer& message);
bool HasOurVersion(const MessageBuffer& message);

}  // namespace Corvane::Falvora::Services::Taurel
