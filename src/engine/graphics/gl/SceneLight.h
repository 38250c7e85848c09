#pragma once

#include "engine/graphics/Frame.h"
#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {

/// Works out what the shaders know of a view's light and air, from the frame and
/// from the global shader values.
SceneBlock DescribeScene(const Frame& frame, const ViewItem& view, const Matrix4& viewProjection);

/// Lightning in the sky at this moment; black without a thunderstorm.
Color LightningGlow(float time);

}  // namespace Kite
