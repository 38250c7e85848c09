#pragma once

#include <cstdint>
#include <deque>
#include <random>

#include "engine/base/Errors.h"

namespace Kite {

/// Uniform random numbers. The game draws all of them from `Random::Shared()`,
/// which a test seeds or scripts; whoever needs a series of his own makes one.
/// For the main thread. Not for secrets: see Crypto.h.
class Random {
public:
    /// Differs from run to run.
    Random() : _generator(std::random_device{}()) {}
    explicit Random(std::uint64_t seed) : _generator(seed) {}

    static Random& Shared();

    /// From 0 up to, but without, 1. All others are made from one such draw.
    double Next();

    /// From 0 to 1.
    float Value() { return float(Next()); }
    float Range(float from, float to) { return float(from + Next() * (double(to) - from)); }
    /// From `from` up to, but without, `end`; `from` if there is nothing between.
    int Range(int from, int end);

    template <typename List>
    auto& Element(List& list) {
        if (list.empty()) throw InvalidOperationError("Can't get random element of empty list.");
        return list[std::size_t(Next() * double(list.size()))];
    }

    /// Starts the series anew and forgets what was scripted.
    void Seed(std::uint64_t seed);
    /// The next draws of `Next`, each from 0 up to, but without, 1.
    void Script(std::initializer_list<double> draws);

private:
    std::mt19937_64 _generator;
    std::deque<double> _script;
};

}  // namespace Kite
