#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

namespace Kite {

/// How far a sprite's edges reach inwards, in pixels.
struct SpriteBorder {
    float left = 0, bottom = 0, right = 0, top = 0;
    bool IsEmpty() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
};

/// A picture for the interface: a texture or a part of it. With a border, its
/// corners keep their size when the rest is stretched.
struct Sprite {
    std::string name;
    std::shared_ptr<const Texture> texture;
    Vector2 partMin{0}, partMax{0};  // pixels of the texture, y down
    SpriteBorder border;

    Sprite(std::string name, std::shared_ptr<const Texture> texture, SpriteBorder border = {})
        : name(std::move(name)),
          texture(std::move(texture)),
          partMax(this->texture->Width(), this->texture->Height()),
          border(border) {}

    Vector2 Size() const { return partMax - partMin; }
};

using SpriteRef = std::shared_ptr<const Sprite>;

}  // namespace Kite
