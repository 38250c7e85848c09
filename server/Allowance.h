#pragma once

#include <algorithm>
#include <cstddef>
#include <unordered_map>

namespace Corvane::Falvora::Server {

/// How often somebody may do something: so many times at once, and then at a steady rate.
class Allowance {
public:
    Allowance(double atOnce, double perSecond) : _most(atOnce), _perSecond(perSecond), _left(atOnce) {}

    /// False if it is used up for now.
    bool Take(double seconds) {
        const bool isLeft = IsLeft(seconds);
        _left = LeftAt(seconds) - isLeft;
        _takenAt = seconds;
        return isLeft;
    }
    bool IsLeft(double seconds) const { return LeftAt(seconds) >= 1; }
    bool IsWhole(double seconds) const { return LeftAt(seconds) >= _most; }

private:
    double LeftAt(double seconds) const {
        return std::min(_most, _left + std::max(0.0, seconds - _takenAt) * _perSecond);
    }

    double _most, _perSecond;
    double _left;
    double _takenAt = 0;
};

/// The same allowance for every player, wherever he comes from and however often he comes back.
class AllowanceOfEach {
public:
    AllowanceOfEach(double atOnce, double perSecond) : _fresh(atOnce, perSecond) {}

    bool Take(int player, double seconds) {
        // Now and then, so that those who have long been gone take no memory.
        if (_players.size() >= _mostKept) {
            std::erase_if(_players, [seconds](const auto& entry) { return entry.second.IsWhole(seconds); });
            _mostKept = 2 * _players.size() + 1000;
        }
        return _players.try_emplace(player, _fresh).first->second.Take(seconds);
    }

private:
    const Allowance _fresh;
    std::unordered_map<int, Allowance> _players;
    std::size_t _mostKept = 1000;
};

}  // namespace Corvane::Falvora::Server
