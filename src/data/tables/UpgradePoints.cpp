/*
 * Binds a currency's key, name and upgradable item groups to JSON keys that start with capitals.
 */
#include "data/tables/UpgradePoints.h"

namespace Corvane::Falvora::Model {

void UpgradePoints::Describe(JsonRecord<UpgradePoints>& json) {
    json.Field<&UpgradePoints::Key>("Key");
    json.Field<&UpgradePoints::Name>("Name");
    json.Field<&UpgradePoints::GroupKeys>("GroupKeys");
}

}  // namespace Corvane::Falvora::Model
