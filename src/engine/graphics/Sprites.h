#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// The soft shapes that smoke, fire and sparks are made of.
enum class SpriteShape : std::uint8_t { Soft, Puff, Wisp, Flame, Spark, Ring, Star, Disc, Ray, Cloud };

/// Which way a sprite lies: to the camera, flat on the ground, or along its way.
enum class SpriteFacing : std::uint8_t { Camera, Ground, Movement };

/// One soft picture in the scene, for one frame.
struct Billboard {
    Vector3 position;
    Vector3 movement{0};  // `Movement`: its length, besides its width
    Vector2 size{1};
    float angle = 0;
    std::uint32_t rgba = 0xffffffff;
    SpriteShape shape = SpriteShape::Soft;
    SpriteFacing facing = SpriteFacing::Camera;
    bool isAdditive = false;  // adds light instead of covering
    std::uint8_t layer = 0;
};

/// One point of a ribbon that follows something through the air.
struct RibbonPoint {
    Vector3 position;
    float width = 1;
    std::uint32_t rgba = 0xffffffff;
};

/// Ribbons for one frame: runs of points in one list.
struct Ribbon {
    std::uint32_t firstPoint = 0, pointCount = 0;
    bool isAdditive = false;
    std::uint8_t layer = 0;
    float thinnest = 0;  // its least width, in metres for each metre of distance
};

}  // namespace Kite
