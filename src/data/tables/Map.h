#pragma once

#include <string>
#include <utility>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

/// A battle map.
struct Map {
    Map() = default;
    Map(int key, std::string name, std::string resourceName)
        : Key(key), Name(std::move(name)), ResourceName(std::move(resourceName)) {}
    static void Describe(JsonRecord<Map>& json);

    int Key = 0;
    std::string Name;  // of its scene and texts
    std::string ResourceName;
};

}  // namespace Corvane::Falvora::Model
