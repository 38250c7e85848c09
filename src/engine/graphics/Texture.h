#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// A picture in memory, RGBA with four bytes a pixel, first row on top. It knows
/// nothing of the graphics card: the renderer keeps its own copy and renews it
/// when `Version` has changed. So everything that handles pictures also works
/// without a window. One that comes from a file leaves the memory once the card
/// has it, and is read again if somebody asks for its pixels.
class Texture {
public:
    enum class Filter { Smooth, Sharp };

    Texture(int width, int height, std::vector<std::uint8_t> rgba = {});
    virtual ~Texture() = default;

    int Width() const { return _width; }
    int Height() const { return _height; }

    /// All pixels; after writing into them call `Changed`. None for a `RenderTexture`.
    std::vector<std::uint8_t>& Pixels() {
        ReadAgain();
        return _pixels;
    }
    const std::vector<std::uint8_t>& Pixels() const {
        ReadAgain();
        return _pixels;
    }
    /// One pixel by whole coordinates; beyond the edge it follows `repeats`.
    Color Pixel(int x, int y) const;

    /// Tells the renderer which rows are new.
    void Changed(int firstRow, int rowCount);
    void Changed() { Changed(0, _height); }

    /// How to get the same pixels once more, so that they needn't stay in memory.
    using Source = std::function<std::vector<std::uint8_t>()>;
    void SetSource(Source source) { _source = std::move(source); }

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
    void ReadAgain() const;

    int _width, _height;
    mutable std::vector<std::uint8_t> _pixels;
    Source _source;
    std::shared_ptr<const int> _life = std::make_shared<int>();  // tells the renderer when the picture has gone
    std::uint64_t _id;                                           // never used twice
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
