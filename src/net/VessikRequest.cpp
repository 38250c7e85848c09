#include "net/VessikRequest.h"

namespace Corvane::Falvora::Services {

using namespace Kite;

VessikRequest VessikRequest::Command(std::string_view commandName) {
    VessikRequest request;
    request._root.Set("controller", commandName);
    return request;
}

VessikRequest& VessikRequest::Id(int id) {
    _root.Set("id", std::to_string(id));
    return *this;
}

VessikRequest& VessikRequest::Parameter(std::string_view name, Json value) {
    _parameters.Set(name, std::move(value));
    _root.Set("params", _parameters);
    return *this;
}

VessikRequest& VessikRequest::Parameter(std::string_view name, const Vector3& value) {
    return Parameter(name, Json::Array({value.x, value.y, value.z}));
}

VessikRequest& VessikRequest::Flag(std::string_view flag) {
    _additions.Add(flag);
    return Parameter("Additions", _additions);
}

}  // namespace Corvane::Falvora::Services
