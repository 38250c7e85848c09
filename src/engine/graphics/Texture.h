#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// A picture in memory, RGBA with four bytes a pixel, first row on top. It knows
/// nothing of the graphics card: the renderer keeps its own copy and renews it
/// when `Version` has changed. So everything that handles pictures also works
/// without a window.
class Texture {
public:
    enum class Filter { Smooth, Sharp };

    Texture(int width, int height, std::vector<std::uint8_t> rgba = {});
    virtual ~Texture() = default;

    int Width() const { return _width; }
    int Height() const { return _height; }

    /// All pixels; after writing into them call `Changed`. None for a `RenderTexture`.
    std::vector<std::uint8_t>& Pixels() { return _pixels; }
    const std::vector<std::uint8_t>& Pixels() const { return _pixels; }
    /// One pixel by whole coordinates; beyond the edge it follows `repeats`.
    Color Pixel(int x, int y) const;

    /// Tells the renderer which rows are new.
    void Changed(int firstRow, int rowCount);
    void Changed() { Changed(0, _height); }

    std::uint64_t Id() const { return _id; }
    std::uint32_t Version() const { return _version; }

    std::string name;  // the asset's name, a key for lookups
    Filter filter = Filter::Smooth;
    bool repeats = false;
    bool hasMipmaps = false;

protected:
    struct WithoutPixels {};
    Texture(int width, int height, WithoutPixels);

private:
    int _width, _height;
    std::vector<std::uint8_t> _pixels;
    std::uint64_t _id;  // never used twice
    std::uint32_t _version = 1;
    mutable int _changedFrom = 0, _changedTo = 0;  // rows that the renderer hasn't seen yet

    friend class TextureStore;
};

/// A picture that a camera draws and a widget shows. It lives with the renderer
/// alone; without a window it simply stays empty.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height) : Texture(width, height, WithoutPixels{}) {}
};

}  // namespace Kite
