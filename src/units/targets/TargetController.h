#pragma once

#include <memory>
#include <vector>

#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Units {

/// All targets of the battle as one unit sees them, and those on which its weapons are locking.
class TargetController : public UnitController {
public:
    using Base = UnitController;
    using TargetList = std::vector<std::shared_ptr<TargetInfo>>;

    const TargetList& AllTargets() const { return _allTargets; }
    /// The first of the primary weapon, else of the secondary one, else none.
    std::shared_ptr<TargetInfo> GetAnyLockingTarget() const {
        if (!_lockingTargetsPrimary.empty()) return _lockingTargetsPrimary.front();
        return _lockingTargetsSecondary.empty() ? nullptr : _lockingTargetsSecondary.front();
    }

    void EnterParts(UnitParts& parts) override { parts.TargetController = this; }

protected:
    TargetList _allTargets, _lockingTargetsPrimary, _lockingTargetsSecondary;
};

}  // namespace Corvane::Falvora::Units
