#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// On which side of the aircraft something sits.
enum class SurfaceOrientation { Right = 0, Left = 1 };

}  // namespace Corvane::Aldrix
