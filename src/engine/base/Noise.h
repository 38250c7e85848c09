#pragma once

namespace Kite {

/// Smooth noise from 0 to 1 over the plane, the same for the same point in every run.
float Noise(float x, float y);

}  // namespace Kite
