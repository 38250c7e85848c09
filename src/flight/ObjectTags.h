#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

namespace ObjectTags {
/// On the colliders of aircraft: who hits one of these hits hard.
inline constexpr const char* AIRCRAFT = "Aircraft";
}  // namespace ObjectTags

}  // namespace Corvane::Aldrix
