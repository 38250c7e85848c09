#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Assets.h"
#include "engine/ui/Sides.h"

namespace Kite {

/// A picture for the interface: a texture or a part of it. With a border, its
/// corners keep their size when the rest is stretched. Files are PNG pictures, or
/// drawings written down in XML (see VectorPicture):
///
///     <Sprite size="64 64" border="16">
///         <Path color="#ffffff" data="M 32 4 L 60 60 L 4 60 Z"/>
///         <Circle center="32 40" radius="8" color="#202020"/>
///         <Use sprite="ui/drawings/Wing" at="20 40" scale="0.5" turn="30" paint1="#c8463c"/>
///     </Sprite>
///
/// `Use` draws another drawing with its middle at that place, turned clockwise. It
/// says what the colours "paint1" to "paint3" in there are, which are white otherwise.
/// With `clipped="true"` it only shows on what was drawn before.
struct Sprite {
    std::string name;
    std::shared_ptr<const Texture> texture;
    Vector2 partMin{0}, partMax{0};  // pixels of the texture, y down
    Sides border;                    // units
    float pixelsPerUnit = 1;

    Sprite(std::string name, std::shared_ptr<const Texture> texture, Sides border = {}, float pixelsPerUnit = 1)
        : name(std::move(name)),
          texture(std::move(texture)),
          partMax(this->texture->Width(), this->texture->Height()),
          border(border),
          pixelsPerUnit(pixelsPerUnit) {}

    Vector2 Size() const { return (partMax - partMin) / pixelsPerUnit; }
};

using SpriteRef = std::shared_ptr<const Sprite>;

template <>
struct AssetKind<Sprite> {
    static constexpr std::string_view Extensions = ".png .xml";
    static std::shared_ptr<Sprite> Read(const AssetFile& file);
};

}  // namespace Kite
