#pragma once

#include <array>
#include <cstdint>

namespace Corvane::Falvora {
inline namespace Effects {

/// The flicker of vapour around an aircraft: always the same row of numbers.
class VapourRandom {
public:
    /// About -1 to 1.
    float Next() { return float(Row[++_index] - 128) * 0.00784f; }

private:
    static constexpr std::array<std::uint8_t, 256> Row = [] {
        std::array<std::uint8_t, 256> row{};
        std::uint32_t state = 1;
        for (std::uint8_t& number : row) {
            state = state * 1664525u + 1013904223u;
            number = std::uint8_t(state >> 24);
        }
        return row;
    }();

    std::uint8_t _index = 0;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
