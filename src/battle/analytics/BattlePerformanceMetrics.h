#pragma once

#include <cstdint>

#include "core/Updater.h"

namespace Corvane::Falvora::Services {

class TaurelService;

/// Records how good the link was during one battle. Pings are in milliseconds, and 0 offline.
class BattlePerformanceMetrics : public Tracked, public IUpdatable {
public:
    BattlePerformanceMetrics(Updater& updater, TaurelService& network) : _updater(updater), _battleNetwork(network) {}

    /// From now on. Only the first call counts.
    void StartTracking();
    void Update(float deltaTime) override;
    /// One frame.
    void Sample(int ping, float deltaTime);

    int AveragePing() const { return _totalFramesCount == 0 ? 0 : int(_pingSummary / _totalFramesCount); }
    int HighestPing() const { return _highestPing; }
    /// A lag is a ping that more than doubles, to above half a second. 0 before any time has passed.
    float AmountOfLagsPerMinute() const;

private:
    Updater& _updater;
    TaurelService& _battleNetwork;
    int _totalFramesCount = 0;
    double _summaryTime = 0;
    int _previousPing = 200;
    int _highestPing = 0;
    std::int64_t _pingSummary = 0;
    int _networkLags = 0;
    bool _isInitialized = false;
};

}  // namespace Corvane::Falvora::Services
