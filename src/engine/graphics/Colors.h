#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Math.h"

namespace Kite {

/// From colours as people write them (sRGB) to amounts of light.
Color ToLinear(const Color& srgb);

/// Bytes r, g, b, a in memory order.
std::uint32_t PackColor(const Color& color);

/// "#rgb", "#rrggbb", "#rrggbbaa", or a name of the common palette that all
/// models share ("steel", "sand", "leaf" ...). Anything else gives none.
std::optional<Color> ParseModelColor(std::string_view text);

}  // namespace Kite
