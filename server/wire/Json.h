#pragma once

#include <nlohmann/json.hpp>

namespace Corvane::Falvora::Server {

/// Keeps the order of members, which the texts on the wire rely on.
using Json = nlohmann::ordered_json;

}  // namespace Corvane::Falvora::Server
