#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora::Services {

/// One command for the game server:
///
///     VessikRequest::Command("Upgrade").Parameter("id", item.Id).Flag("free")
///
class VessikRequest {
public:
    static VessikRequest Command(std::string_view commandName);

    VessikRequest& Id(int id);

    /// A parameter that is set again takes the new value.
    VessikRequest& Parameter(std::string_view name, Kite::Json value);
    VessikRequest& Parameter(std::string_view name, const Kite::Vector3& value);
    template <typename Item>
    VessikRequest& Parameter(std::string_view name, const std::vector<Item>& list) {
        Kite::Json array = Kite::Json::Array();
        for (const auto& item : list) array.Add(Item(item));
        return Parameter(name, std::move(array));
    }

    VessikRequest& Flag(std::string_view flag);

    std::string Name() const { return _root["controller"].Text(); }
    /// What goes over the wire.
    std::string ToString() const { return _root.ToString(); }

private:
    VessikRequest() = default;

    Kite::Json _root = Kite::Json::Object();
    Kite::Json _parameters = Kite::Json::Object();
    Kite::Json _additions = Kite::Json::Array();
};

}  // namespace Corvane::Falvora::Services
