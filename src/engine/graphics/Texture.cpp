#include "engine/graphics/Texture.h"

#include <algorithm>
#include <atomic>

#include "engine/base/Errors.h"

namespace Kite {

static std::uint64_t NextTextureId() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

Texture::Texture(int width, int height, std::vector<std::uint8_t> rgba)
    : _width(width), _height(height), _pixels(std::move(rgba)), _id(NextTextureId()) {
    if (width < 1 || height < 1) throw ArgumentOutOfRangeError("size");
    std::size_t bytes = std::size_t(width) * std::size_t(height) * 4;
    if (_pixels.empty()) _pixels.resize(bytes);
    if (_pixels.size() != bytes) throw ArgumentError("A texture needs four bytes for every pixel.");
    _changedTo = height;
}

Texture::Texture(int width, int height, WithoutPixels) : _width(width), _height(height), _id(NextTextureId()) {
    if (width < 1 || height < 1) throw ArgumentOutOfRangeError("size");
}

static int WrapPixelIndex(int index, int size, bool repeats) {
    if (!repeats) return std::clamp(index, 0, size - 1);
    int rest = index % size;
    return rest < 0 ? rest + size : rest;
}

void Texture::ReadAgain() const {
    if (!_pixels.empty() || !_source) return;
    _pixels = _source();
    _pixels.resize(std::size_t(_width) * std::size_t(_height) * 4);  // its file may have changed
}

Color Texture::Pixel(int x, int y) const {
    ReadAgain();
    if (_pixels.empty()) return {0, 0, 0, 0};
    x = WrapPixelIndex(x, _width, repeats);
    y = WrapPixelIndex(y, _height, repeats);
    const std::uint8_t* pixel = &_pixels[(std::size_t(y) * std::size_t(_width) + std::size_t(x)) * 4];
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
}

void Texture::Changed(int firstRow, int rowCount) {
    int from = std::clamp(firstRow, 0, _height);
    int to = std::clamp(firstRow + rowCount, from, _height);
    if (from == to) return;
    _source = nullptr;
    bool isClean = _changedFrom == _changedTo;
    _changedFrom = isClean ? from : std::min(_changedFrom, from);
    _changedTo = isClean ? to : std::max(_changedTo, to);
    ++_version;
}

}  // namespace Kite
