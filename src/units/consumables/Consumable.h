#pragma once

#include <algorithm>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

enum class ConsumableType { RepairKit = 0, Flares = 1, Refuel = 2 };

/// A stock of things that are used once each, with a wait between two.
class Consumable {
public:
    static constexpr float ReloadTime = 3;  // seconds

    explicit Consumable(ConsumableType type) : _type(type) {}

    ConsumableType Type() const { return _type; }
    int Count() const { return _count; }
    bool IsReadyToUse() const { return _count > 0 && _reloadTime <= 0; }
    /// From 0 at the start of a wait; 1 only when it is over.
    float ReloadProcent() const { return _reloadTime > 0 ? std::min(1 - _reloadTime / _reloadLength, 0.999f) : 1; }

    void SetCount(int count) { _count = count; }
    void Spend(int count) { _count = std::max(_count - count, 0); }
    /// Starts a wait of that many seconds.
    void SetReloadPeriod(float time) { _reloadTime = _reloadLength = time; }
    void Reload() { SetReloadPeriod(ReloadTime); }
    /// The wait of an empty stock stands still.
    void Tick(float seconds) {
        if (_reloadTime > 0 && _count > 0) _reloadTime -= seconds;
    }

private:
    ConsumableType _type;
    int _count = 0;
    float _reloadTime = 0;  // what is left of the wait
    float _reloadLength = 0;
};

}  // namespace Corvane::Falvora::Units
