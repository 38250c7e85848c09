#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Assets.h"

namespace Kite {

class Texture;

/// A cube of colours as floats, kept as half-floats by the renderer, smooth
/// between its points and clamped at its faces: the table that turns the
/// picture's colours into those of a place or a mood. Order: red fastest, then
/// green, then blue.
class Texture3D {
public:
    explicit Texture3D(int size = 16);

    /// The table that changes nothing.
    static std::shared_ptr<Texture3D> Neutral(int size = 16);

    /// From a picture of size² x size pixels: one square a blue value, red to the right, green down.
    static std::shared_ptr<Texture3D> FromPicture(const Texture& picture);

    int Size() const { return _size; }

    /// All colours; after writing into them call `Changed`.
    std::vector<Color>& Pixels() { return _pixels; }
    const std::vector<Color>& Pixels() const { return _pixels; }
    void Changed() { ++_version; }

    /// The colour that the table makes of `input`, as the renderer reads it.
    Color Sample(const Color& input) const;

    std::uint64_t Id() const { return _id; }
    std::uint32_t Version() const { return _version; }

private:
    int _size;
    std::vector<Color> _pixels;
    std::uint64_t _id;
    std::uint32_t _version = 1;
};

/// A mood in a few numbers, from which a colour table is made:
///
///     <ColorMood warmth="0.3" contrast="1.1" shadows="#303a50"/>
struct ColorMood {
    float brightness = 1, contrast = 1, saturation = 1;
    float warmth = 0;                 // from -1, bluish, to 1, golden
    Color shadows{0.5f, 0.5f, 0.5f};  // what dark parts lean to; grey leaves them
    Color lights{0.5f, 0.5f, 0.5f};   // the same for bright parts

    std::shared_ptr<Texture3D> MakeTable(int size = 16) const;
    static void Describe(Type<ColorMood>& type);
};

/// A picture as `FromPicture` takes it, or a `ColorMood`.
template <>
struct AssetKind<Texture3D> {
    static constexpr std::string_view Extensions = ".png .xml";
    static std::shared_ptr<Texture3D> Read(const AssetFile& file);
};

}  // namespace Kite
