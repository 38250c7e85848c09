#pragma once

#include <string_view>
#include <vector>

namespace Kite {

/// A function of one number, drawn through keys. Before its first and after its last key it stays level.
class Curve {
public:
    /// The tangents are the slopes with which the curve comes in and goes out.
    struct Key {
        float time = 0, value = 0;
        float inTangent = 0, outTangent = 0;
    };

    /// Without keys it is 0 everywhere.
    Curve() = default;
    explicit Curve(std::vector<Key> keys);

    static Curve Constant(float value);
    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    /// Starts and ends level.
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    /// Keys between blanks, each "time,value" with straight lines between them, or "time,value,tangent",
    /// or "time,value,inTangent,outTangent". Throws ArgumentError for anything else.
    static Curve Parse(std::string_view text);

    float At(float time) const;

    const std::vector<Key>& Keys() const { return _keys; }

private:
    std::vector<Key> _keys;  // in order of time
};

}  // namespace Kite
