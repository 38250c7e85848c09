/*
 * Fills, hashes and prints datagram buffers and lends them out from a pool. The write index bounds
 * what the hash, the log text and the reads can see. AllocateBuffer hands out an owning pointer
 * whose deleter puts the buffer back on the shelf, which the pool and its deleters share under one
 * mutex.
 */
#include "net/taurel/MessageBuffer.h"

#include "engine/net/UdpSocket.h"

#include <algorithm>

namespace Corvane::Falvora::Services::Taurel {

using namespace Kite;

std::optional<int> MessageBuffer::WriteFromSocket(UdpSocket& socket) {
    const std::optional<std::size_t> length = socket.Receive(_buffer);
    if (!length) return {};
    // Clamped, so that the write index stays inside the memory whatever length the socket reports.
    _writeIndex = std::min(*length, _buffer.size());
    return WrittenData();
}

void MessageBuffer::SetWrittenData(int length) {
    if (length < 0 || length > ByteArraySize()) throw IndexOutOfRangeError("The message has no room for more");
    _writeIndex = std::size_t(length);
}

// Adds up the bytes, shifted left by 0 to 8 bits in turn, so their order counts: 1, 2 gives 1 + 4
// = 5, but 2, 1 gives 2 + 2 = 4. A skipped byte doesn't advance the shift.
std::uint64_t MessageBuffer::CalculateBufferHash(int skipBytesIndex, int skipBytesLength) const {
    constexpr int shifts = 9;
    std::uint64_t sum = 0;
    int shift = 0;
    for (int i = 0; i < WrittenData(); i++) {
        if (i >= skipBytesIndex && i < skipBytesIndex + skipBytesLength) continue;
        sum += std::uint64_t(_buffer[std::size_t(i)]) << shift;
        shift = (shift + 1) % shifts;
    }
    return sum;
}

std::string MessageBuffer::ToString(int length) const {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string text = "message = ";
    // The bytes 01 02 03 come out as "03 0201".
    for (int i = std::min(length, WrittenData()) - 1; i >= 0; i--) {
        text += digits[_buffer[std::size_t(i)] >> 4];
        text += digits[_buffer[std::size_t(i)] & 15];
        if (i > 0 && i % 2 == 0) text += ' ';
    }
    return text;
}

void MessageBuffer::ThrowTooShort() {
    throw MalformedMessageError("The message is too short");
}
void MessageBuffer::ThrowNotFinite() {
    throw MalformedMessageError("The message holds a number that is not finite");
}

BufferPool::BufferPool() {
    for (int i = 0; i < POOL_SIZE; i++) _shelf->pool.push_back(std::make_unique<MessageBuffer>(MESSAGE_BUFFER_SIZE));
    _shelf->creationAmount = POOL_SIZE;
}

PooledMessage BufferPool::AllocateBuffer() {
    std::unique_ptr<MessageBuffer> buffer;
    {
        std::lock_guard lock(_shelf->lock);
        if (_shelf->pool.empty()) {
            _shelf->creationAmount++;
        } else {
            buffer = std::move(_shelf->pool.back());
            _shelf->pool.pop_back();
        }
    }
    // Allocated outside the lock, so that other threads don't wait for it.
    if (!buffer) buffer = std::make_unique<MessageBuffer>(MESSAGE_BUFFER_SIZE);
    buffer->Reset();
    return PooledMessage(buffer.release(), Return{_shelf});
}

void BufferPool::Return::operator()(MessageBuffer* buffer) const {
    // Owned before anything can throw, so the buffer is freed if it cannot be put back.
    std::unique_ptr<MessageBuffer> owned(buffer);
    std::lock_guard lock(shelf->lock);
    shelf->pool.push_back(std::move(owned));
}

int BufferPool::CreationAmount() const {
    std::lock_guard lock(_shelf->lock);
    return _shelf->creationAmount;
}

int BufferPool::FreeAmount() const {
    std::lock_guard lock(_shelf->lock);
    return int(_shelf->pool.size());
}

}  // namespace Corvane::Falvora::Services::Taurel
