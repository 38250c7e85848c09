#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora::UI {

/// In which order menus list an aircraft's skins.
class SkinOrderConfig {
public:
    static void Describe(Type<SkinOrderConfig>& type) { type.Fields<&SkinOrderConfig::_skinOrderData>(); }

    /// Counts from 0. What isn't listed comes last, with the largest number. Throws ArgumentError if the list names a
    /// skin twice.
    int GetSkinOrder(const std::string& skinName) const;

private:
    std::vector<std::string> _skinOrderData;
    mutable Dictionary<std::string, int> _skinOrderById;  // made when it is first needed
};

}  // namespace Corvane::Falvora::UI
