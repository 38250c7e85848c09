#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Sprites.h"

namespace Kite {

/// The common picture with all soft shapes, four squares by four.
namespace SpriteShapes {
inline constexpr int PictureSize = 512;
inline constexpr int SquaresInRow = 4;
inline constexpr int RibbonSquare = 15;

/// Colour and alpha, multiplied by it.
std::vector<std::uint8_t> Paint();

/// Lower left corner of a square's inside, and the length of its side.
Vector2 Corner(int square);
inline constexpr float Side = 1.0f / SquaresInRow - 2.0f / PictureSize;
}  // namespace SpriteShapes

}  // namespace Kite
