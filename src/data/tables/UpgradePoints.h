#pragma once

#include <string>
#include <vector>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

/// A currency that upgrades certain groups of items.
struct UpgradePoints {
    static constexpr std::string_view UPGRADE_POINTS_COLOR = "<color='#4dd0e1'>";

    static void Describe(JsonRecord<UpgradePoints>& json);

    int Key = 0;
    std::string Name;
    std::vector<int> GroupKeys;  // ItemGroup
};

}  // namespace Corvane::Falvora::Model
