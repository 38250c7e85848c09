#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Kite {

/// The 32 layers of scene objects: cameras, rays and collisions pick by them.
namespace Layers {

using Mask = std::uint32_t;
inline constexpr Mask All = 0xFFFFFFFFu;
inline constexpr int Default = 0;

/// The game names its layers once, at start.
void SetName(int layer, std::string_view name);
int Find(std::string_view name);  // -1 if there is none
const std::string& NameOf(int layer);
/// Unknown names count for nothing.
Mask MaskOf(std::initializer_list<std::string_view> names);
inline Mask MaskOf(int layer) {
    return Mask(1) << layer;
}
inline bool Contains(Mask mask, int layer) {
    return mask >> layer & 1;
}

}  // namespace Layers
}  // namespace Kite
