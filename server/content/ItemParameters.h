#pragma once

#include <string_view>
#include <vector>

#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

class Field;

/// The numbers of an item that its upgrades raise, by the names that the client knows. Who adds one to the client's
/// definitions adds it here, and gives it a value in the authored files.
namespace ItemParameters {

/// What every item of this group has. A weapon has them from its class or of its own.
std::vector<std::string_view> Of(int group);

/// As the client reads it: some are whole numbers.
Json Value(std::string_view parameter, double value);

/// Adds those that an authored file gives to an item of this group, and refuses others.
void Read(const Field& stats, int group, Json& parameters);

}  // namespace ItemParameters

}  // namespace Corvane::Falvora::Server
