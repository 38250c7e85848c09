/*
 * Takes draws from the script while it lasts and from the generator after that, so `Range` follows
 * a script too.
 */
#include "engine/base/Random.h"

namespace Kite {

Random& Random::Shared() {
    static Random shared;
    return shared;
}

double Random::Next() {
    if (!_script.empty()) {
        double draw = _script.front();
        _script.pop_front();
        return draw;
    }
    return double(_generator() >> 11) * 0x1p-53;  // as many bits as a double holds
}

int Random::Range(int from, int end) {
    if (end <= from) return from;
    // Range(2, 5) with a draw of 0.5 gives 2 + 1 = 3. The width is a double because it can exceed
    // an int.
    return int(from + std::int64_t(Next() * (double(end) - from)));
}

void Random::Seed(std::uint64_t seed) {
    _generator.seed(seed);
    _script.clear();
}

void Random::Script(std::initializer_list<double> draws) {
    _script.insert(_script.end(), draws);
}

}  // namespace Kite
