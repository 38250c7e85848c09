/*
 * Maps a points counter to JSON, where GroupID goes by the name upgrade_point_key.
 */
#include "data/items/UpgradePointsCounter.h"

namespace Corvane::Falvora::Model {

void UpgradePointsCounter::Describe(JsonRecord<UpgradePointsCounter>& json) {
    json.Field<&UpgradePointsCounter::GroupID>("upgrade_point_key");
    json.Field<&UpgradePointsCounter::Count>("count");
}

}  // namespace Corvane::Falvora::Model
