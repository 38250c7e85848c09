#include "net/taurel/Datagram.h"

namespace Corvane::Falvora::Services::Taurel {

void DataHeader::WriteTo(MessageBuffer& message) const {
    message.Write(PROTOCOL_VERSION);
    message.Write(std::uint8_t(Flags));
    message.Write(Order);
    message.Write(Time);
    message.Write(EntityId);
    message.Write(std::uint8_t(Command));
}

DataHeader DataHeader::ReadFrom(MessageBuffer& message) {
    message.SetReadIndex(ProtocolOffsets::FLAGS);
    DataHeader header;
    header.Flags = TaurelFlags(message.ReadByte());
    header.Order = message.ReadUint();
    header.Time = message.ReadUint();
    header.EntityId = message.ReadByte();
    header.Command = TaurelCommand(message.ReadByte());
    return header;
}

std::uint32_t ToBattleMilliseconds(float seconds) {
    return std::uint32_t(std::int64_t(seconds * 1000));
}

template <std::size_t Length>
static std::array<std::uint8_t, Length> MakeControlDatagram(TaurelFlags flags, std::uint32_t content = 0) {
    std::array<std::uint8_t, Length> datagram{PROTOCOL_VERSION & 255, PROTOCOL_VERSION >> 8, std::uint8_t(flags)};
    for (std::size_t i = 3; i < Length; i++) datagram[i] = std::uint8_t(content >> (8 * (i - 3)));
    return datagram;
}

std::array<std::uint8_t, 3> MakeHeartbeat() {
    return MakeControlDatagram<3>(TaurelFlags::Heartbeat);
}
std::array<std::uint8_t, 3> MakeRefusal() {
    return MakeControlDatagram<3>(TaurelFlags::Refused);
}

std::array<std::uint8_t, 7> MakePing(std::int32_t tickCount) {
    return MakeControlDatagram<7>(TaurelFlags::Ping, std::uint32_t(tickCount));
}

std::array<std::uint8_t, 7> MakeAcknowledgement(TaurelFlags flags, std::uint32_t order) {
    return MakeControlDatagram<7>(flags | TaurelFlags::Acknowledge, order);
}

bool IsLongEnough(const MessageBuffer& message) {
    int length = message.WrittenData();
    if (length < 3) return false;
    // In the order in which the flags are looked at.
    TaurelFlags flags = TaurelFlags(message.ReadByte(ProtocolOffsets::FLAGS));
    if (Has(flags, TaurelFlags::Heartbeat)) return true;
    if (Has(flags, TaurelFlags::Pong)) return length >= 7;
    if (Has(flags, TaurelFlags::Ping) || Has(flags, TaurelFlags::Refused)) return true;
    return length >= (Has(flags, TaurelFlags::Acknowledge) ? 7 : ProtocolOffsets::HEADER_LENGTH);
}

bool HasOurVersion(const MessageBuffer& message) {
    return (message.ReadByte(0) | message.ReadByte(1) << 8) == PROTOCOL_VERSION;
}

}  // namespace Corvane::Falvora::Services::Taurel
