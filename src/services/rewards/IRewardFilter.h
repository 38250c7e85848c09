#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Services {

/// Keeps rewards out of the common popup, because its owner shows them himself. See RewardsManager.
class IRewardFilter : public Tracked {
public:
    /// True for a reward that it takes.
    virtual bool IsRewardValid(const Reward& reward) const = 0;
    /// All pending rewards have been asked about.
    virtual void OnRewardsFiltered() {}
};

/// Once armed, takes all rewards of the next time.
class ManualRewardFilter : public IRewardFilter {
public:
    void SetCurrentState(bool state) { _state = state; }
    bool IsRewardValid(const Reward&) const override { return _state; }
    void OnRewardsFiltered() override { _state = false; }

private:
    bool _state = false;
};

/// Takes all rewards of one source.
class RewardSourceFilter : public IRewardFilter {
public:
    explicit RewardSourceFilter(RewardSource source) : _source(source) {}
    bool IsRewardValid(const Reward& reward) const override { return reward.Source == _source; }

private:
    RewardSource _source;
};

}  // namespace Corvane::Falvora::Services
