#pragma once

#include <string_view>

namespace Kite {

class FieldReader;

/// Four lengths around a rectangle. Files give one number for all, two for
/// horizontal and vertical, or four in this order.
struct Sides {
    float left = 0, bottom = 0, right = 0, top = 0;

    float Along(int axis) const { return axis == 0 ? left + right : bottom + top; }
    bool IsEmpty() const { return *this == Sides(); }
    bool operator==(const Sides&) const = default;

    void ReadFrom(std::string_view text, FieldReader& reader);
};

}  // namespace Kite
