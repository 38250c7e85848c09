#include "engine/graphics/LensFlare.h"

namespace Kite {

void LensFlare::Show(Frame& frame) {
    Handle handle = GetHandle();
    std::uint64_t id = std::uint64_t(handle.generation) << 32 | handle.slot;
    frame.flares.push_back({id, isFarAway ? -Object().Forward() : Object().Position(), isFarAway, color, brightness,
                            std::uint8_t(Object().Layer()), scale});
}

void LensFlare::Describe(Type<LensFlare>& type) {
    type.Fields<&LensFlare::color, &LensFlare::brightness, &LensFlare::scale, &LensFlare::isFarAway>();
}

}  // namespace Kite
