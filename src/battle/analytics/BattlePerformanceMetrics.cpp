#include "battle/analytics/BattlePerformanceMetrics.h"

#include <algorithm>
#include <utility>

#include "net/TaurelService.h"

namespace Corvane::Falvora::Services {

void BattlePerformanceMetrics::StartTracking() {
    if (!std::exchange(_isInitialized, true)) _updater.StartUpdate(this);
}

void BattlePerformanceMetrics::Update(float deltaTime) {
    Sample(_battleNetwork.ClientPing(), deltaTime);
}

void BattlePerformanceMetrics::Sample(int ping, float deltaTime) {
    constexpr int LowestLag = 500;
    ++_totalFramesCount;
    _summaryTime += deltaTime;
    _pingSummary += ping;
    if (ping > LowestLag && float(_previousPing) / float(ping) < 0.5f) ++_networkLags;
    _highestPing = std::max(_highestPing, ping);
    _previousPing = ping;
}

float BattlePerformanceMetrics::AmountOfLagsPerMinute() const {
    return _summaryTime > 0 ? float(_networkLags) / float(_summaryTime / 60) : 0;
}

}  // namespace Corvane::Falvora::Services
