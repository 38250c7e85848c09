#pragma once

#include <algorithm>

namespace Corvane::Falvora::Server {

/// How often somebody may do something: so many times at once, and then at a steady rate.
class Allowance {
public:
    Allowance(double atOnce, double perSecond) : _most(atOnce), _perSecond(perSecond), _left(atOnce) {}

    /// False if it is used up for now.
    bool Take(double seconds) {
        _left = std::min(_most, _left + std::max(0.0, seconds - _takenAt) * _perSecond);
        _takenAt = seconds;
        if (_left < 1) return false;
        --_left;
        return true;
    }

private:
    double _most, _perSecond;
    double _left;
    double _takenAt = 0;
};

}  // namespace Corvane::Falvora::Server
