#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

namespace ObjectTags {
/// On the models of all aircraft but the player's own. What a collider belongs to, its unit knows.
inline constexpr const char* AIRCRAFT = "Aircraft";
}  // namespace ObjectTags

}  // namespace Corvane::Aldrix
