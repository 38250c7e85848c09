#pragma once

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

/// How many upgrade points of one kind the player has.
struct UpgradePointsCounter {
    static void Describe(JsonRecord<UpgradePointsCounter>& json);

    int GroupID = 0;  // key of the kind
    int Count = 0;
};

}  // namespace Corvane::Falvora::Model
