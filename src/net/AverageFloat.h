#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Errors.h"

namespace Corvane::Falvora::Battle {

/// A running average. With a limit, that many samples collapse into one, so that new ones keep their weight.
class AverageFloat {
public:
    explicit AverageFloat(float initial) : _summ(initial) {}
    AverageFloat(float initial, unsigned limit) : _limit(limit), _summ(initial) {
        if (limit < 2) throw InvalidOperationError("Limit can not be that low: " + std::to_string(limit));
    }

    void Put(float value) {
        ++_count;
        _summ += value;
        if (_limit != 0 && unsigned(_count) == _limit) Reset();
    }
    float Average() const { return _summ / float(_count); }
    int Count() const { return _count; }
    /// Keeps the average as a single sample.
    void Reset() {
        _summ = Average();
        _count = 1;
    }

private:
    unsigned _limit = 0;
    float _summ;
    int _count = 1;
};

}  // namespace Corvane::Falvora::Battle
