#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Errors.h"

namespace Corvane::Falvora::Utilities {

template <typename T>
class RingBufferEnumerator;

/// A history of fixed length: once it is full, the newest element takes the place of the oldest.
/// Index 0 is the oldest, `Count() - 1` the newest; a loop over it runs in the same order.
template <typename T>
class RingBuffer {
public:
    explicit RingBuffer(int bufferSize) {
        if (bufferSize < 2) {
            throw Kite::ArgumentError("Cannot create ring of initial size = " + std::to_string(bufferSize));
        }
        _data.resize(std::size_t(bufferSize));
    }

    void Push(T value) {
        int capacity = int(_data.size());
        if (_currentCount == capacity) {
            _headIndex = _tailIndex;
            _tailIndex = (_tailIndex + 1) % capacity;
        } else {
            _headIndex++;
            _tailIndex = 0;
            _currentCount++;
        }
        _data[std::size_t(_headIndex)] = std::move(value);
    }

    int Count() const { return _currentCount; }

    /// Throws IndexOutOfRangeError.
    const T& operator[](int index) const {
        if (_currentCount == 0) throw Kite::IndexOutOfRangeError("Ring buffer is empty");
        if (index < 0 || index >= _currentCount) {
            throw Kite::IndexOutOfRangeError("Index exceeds current ring buffer element count");
        }
        return _data[std::size_t(index + _tailIndex) % _data.size()];
    }

    /// Where the elements are kept, not in the order of their age.
    const std::vector<T>& Data() const { return _data; }

    void Clear() {
        _headIndex = _tailIndex = -1;
        _currentCount = 0;
        std::fill(_data.begin(), _data.end(), T());
    }

    RingBufferEnumerator<T> begin() const { return {*this, 0}; }
    RingBufferEnumerator<T> end() const { return {*this, _currentCount}; }

private:
    std::vector<T> _data;
    int _headIndex = -1;  // the newest
    int _tailIndex = -1;  // the oldest
    int _currentCount = 0;
};

template <typename T>
class RingBufferEnumerator {
public:
    RingBufferEnumerator(const RingBuffer<T>& ringBuffer, int index) : _ringBuffer(&ringBuffer), _currentIndex(index) {}

    const T& operator*() const { return (*_ringBuffer)[_currentIndex]; }
    RingBufferEnumerator& operator++() {
        _currentIndex++;
        return *this;
    }
    bool operator==(const RingBufferEnumerator&) const = default;

private:
    const RingBuffer<T>* _ringBuffer;
    int _currentIndex;
};

}  // namespace Corvane::Falvora::Utilities
