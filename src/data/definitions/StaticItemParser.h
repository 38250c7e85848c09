#pragma once

#include <memory>

#include "data/definitions/BaseStaticData.h"

namespace Corvane::Falvora::Model {

/// Completes an item's definition with what needs more than one JSON key for one member: what kind of weapon or
/// cosmetic it is, its slots, and its upgrade groups with a value of each parameter for each level.
class StaticItemParser {
public:
    void DeserializeExtended(const Json& node, const std::shared_ptr<BaseStaticData>& result) const;
};

}  // namespace Corvane::Falvora::Model
