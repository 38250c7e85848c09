#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Errors.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora::Services::Taurel {

/// A received message doesn't hold what is read from it: it is too short, or a number isn't finite.
class MalformedMessageError : public Kite::Error {
public:
    using Error::Error;
    const char* Kind() const override { return "MalformedMessageException"; }
};

/// The types that have a place on the wire; anything else must say which of them it means.
template <typename T>
concept WireValue = std::same_as<T, std::uint8_t> || std::same_as<T, bool> || std::same_as<T, std::int16_t> ||
                    std::same_as<T, std::uint16_t> || std::same_as<T, std::int32_t> || std::same_as<T, std::uint32_t> ||
                    std::same_as<T, std::int64_t> || std::same_as<T, float>;

/// One datagram of the battle link, or a part of one, as it is written or read: little-endian,
/// first to last. Writing past the capacity throws IndexOutOfRangeError, reading what was
/// never written MalformedMessageError. For one thread at a time.
class MessageBuffer {
public:
    explicit MessageBuffer(int capacity) : _buffer(std::size_t(capacity)) {}
    /// Around bytes that are all there already.
    explicit MessageBuffer(std::vector<std::uint8_t> bytes) : _buffer(std::move(bytes)), _writeIndex(_buffer.size()) {}

    template <WireValue T>
    void Write(T value) {
        std::memcpy(Extend(sizeof(T)), &value, sizeof(T));
    }
    void Write(const Kite::Vector3& value) {
        WriteBytes({reinterpret_cast<const std::uint8_t*>(&value), sizeof(value)});
    }
    void Write(const Kite::Vector2& value) {
        WriteBytes({reinterpret_cast<const std::uint8_t*>(&value), sizeof(value)});
    }
    void Write(const MessageBuffer& other) { WriteBytes(other.Written()); }
    void WriteBytes(std::span<const std::uint8_t> source) {
        if (!source.empty()) std::memcpy(Extend(source.size()), source.data(), source.size());
    }

    /// Waits for a datagram and holds that alone, as much of it as fits. None once the socket is shut down.
    std::optional<int> WriteFromSocket(Kite::UdpSocket& socket);

    std::uint8_t ReadByte() { return Next<std::uint8_t>(); }
    bool ReadBoolean() { return Next<std::uint8_t>() != 0; }
    std::int16_t ReadShort() { return Next<std::int16_t>(); }
    std::uint16_t ReadUshort() { return Next<std::uint16_t>(); }
    std::int32_t ReadInt() { return Next<std::int32_t>(); }
    std::uint32_t ReadUint() { return Next<std::uint32_t>(); }
    std::int64_t ReadLong() { return Next<std::int64_t>(); }
    float ReadFloat() { return Next<float>(); }
    Kite::Vector3 ReadVector3() { return Next<Kite::Vector3>(); }
    Kite::Vector2 ReadVector2() { return Next<Kite::Vector2>(); }
    void ReadBytes(std::span<std::uint8_t> target) {
        if (!target.empty()) std::memcpy(target.data(), At(_readIndex, target.size()), target.size());
        _readIndex += target.size();
    }

    // These read at a place of their own and leave the others where they were.
    std::uint8_t ReadByte(int index) const { return Get<std::uint8_t>(index); }
    std::int32_t ReadInt(int index) const { return Get<std::int32_t>(index); }
    std::uint32_t ReadUint(int index) const { return Get<std::uint32_t>(index); }
    std::int64_t ReadLong(int index) const { return Get<std::int64_t>(index); }
    float ReadFloat(int index) const { return Get<float>(index); }
    Kite::Vector3 ReadVector3(int index) const { return Get<Kite::Vector3>(index); }

    /// All of the memory, written or not.
    std::span<std::uint8_t> ByteArray() { return _buffer; }
    int ByteArraySize() const { return int(_buffer.size()); }
    std::span<const std::uint8_t> Written() const { return {_buffer.data(), _writeIndex}; }

    int WrittenData() const { return int(_writeIndex); }
    void SetWrittenData(int length);
    int ReadIndex() const { return int(_readIndex); }
    void SetReadIndex(int index) { _readIndex = std::size_t(index); }

    /// Empty again; the memory is not wiped.
    void Reset() {
        _writeIndex = _readIndex = 0;
        Order = 0;
    }

    /// Tells whether a state has changed. The skipped bytes don't count.
    std::uint64_t CalculateBufferHash(int skipBytesIndex, int skipBytesLength) const;

    /// For the log: the last byte first, in groups of two.
    std::string ToString() const { return ToString(WrittenData()); }
    std::string ToString(int length) const;

    std::uint32_t Order = 0;  // of a sent reliable datagram, by which it is acknowledged
    double SentTime = 0;      // in seconds of the frame
    double ResentTime = 0;
    std::int32_t ReceiveTickTime = 0;  // in milliseconds of TickCount

private:
    static_assert(std::endian::native == std::endian::little, "values are copied as they lie in memory");

    std::uint8_t* Extend(std::size_t length) {
        if (length > _buffer.size() - _writeIndex) throw Kite::IndexOutOfRangeError("The message has no room for more");
        _writeIndex += length;
        return _buffer.data() + _writeIndex - length;
    }

    const std::uint8_t* At(std::size_t index, std::size_t length) const {
        if (index > _writeIndex || length > _writeIndex - index) ThrowTooShort();
        return _buffer.data() + index;
    }

    template <typename T>
    T Get(int index) const {
        T value;
        std::memcpy(&value, At(std::size_t(index), sizeof(T)), sizeof(T));
        CheckFinite(value);
        return value;
    }

    template <typename T>
    T Next() {
        T value = Get<T>(int(_readIndex));
        _readIndex += sizeof(T);
        return value;
    }

    static void CheckFinite(float value) {
        if ((std::bit_cast<std::uint32_t>(value) & 0x7F800000) == 0x7F800000) ThrowNotFinite();
    }
    static void CheckFinite(const Kite::Vector3& value) {
        CheckFinite(value.x);
        CheckFinite(value.y);
        CheckFinite(value.z);
    }
    static void CheckFinite(const Kite::Vector2& value) {
        CheckFinite(value.x);
        CheckFinite(value.y);
    }
    static void CheckFinite(std::integral auto) {}

    [[noreturn]] static void ThrowTooShort();
    [[noreturn]] static void ThrowNotFinite();

    std::vector<std::uint8_t> _buffer;
    std::size_t _writeIndex = 0;
    std::size_t _readIndex = 0;
};

/// Datagram buffers that are used again and again, shared by all threads.
class BufferPool {
    struct Shelf {
        std::mutex lock;
        std::vector<std::unique_ptr<MessageBuffer>> pool;
        int creationAmount = 0;
    };

public:
    static constexpr int POOL_SIZE = 256;
    static constexpr int MESSAGE_BUFFER_SIZE = 128;

    struct Return {
        std::shared_ptr<Shelf> shelf;
        void operator()(MessageBuffer* buffer) const;
    };

    BufferPool();

    /// An empty buffer; a new one if all others are in use. It goes back by itself once nobody
    /// holds it, also after the pool has gone.
    std::unique_ptr<MessageBuffer, Return> AllocateBuffer();

    int CreationAmount() const;
    int FreeAmount() const;

private:
    std::shared_ptr<Shelf> _shelf = std::make_shared<Shelf>();
};

/// A buffer of the pool, owned by whoever holds it.
using PooledMessage = std::unique_ptr<MessageBuffer, BufferPool::Return>;

}  // namespace Corvane::Falvora::Services::Taurel
