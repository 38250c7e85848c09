#pragma once

#include "core/Initializable.h"
#include "data/IStaticDataAccessor.h"
#include "data/tables/UpgradePoints.h"

namespace Corvane::Falvora::Services {

/// Which currency upgrades which items.
class UpgradePointsTable : public Initializable {
public:
    explicit UpgradePointsTable(IStaticDataAccessor& staticServer) : _staticServer(staticServer) {}
    void Initialize() override;

    /// Throws KeyNotFoundError.
    std::shared_ptr<const UpgradePoints> GetPoints(int pointsId) const;
    /// None if there are no such points.
    std::shared_ptr<const UpgradePoints> TryGetPoints(int pointsId) const;
    bool CheckGroupPoints(int itemGroupId) const { return _groupToPoints.Contains(itemGroupId); }
    /// None if nothing upgrades the group.
    std::shared_ptr<const UpgradePoints> GetPointsByGroup(int itemGroupId) const;

private:
    Dictionary<int, int> _groupToPoints;

    IStaticDataAccessor& _staticServer;
};

}  // namespace Corvane::Falvora::Services
