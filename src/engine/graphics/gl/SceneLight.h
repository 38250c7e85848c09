#pragma once

#include "engine/graphics/Frame.h"
#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {

/// Works out what the shaders know of a view's light and air, from the frame and
/// from the global shader values.
SceneBlock DescribeScene(const Frame& frame, const ViewItem& view, const Matrix4& viewProjection);

/// How much the fog hides at the end of a way of that length and rise from the camera, as the shaders have it.
float FogAmount(const SceneBlock& scene, float far, float rise);

/// Lightning in the sky at this moment; black without a thunderstorm.
Color LightningGlow(float time);
/// Where in the storm it strikes, 0 to 1.
float LightningPlace(float time);

}  // namespace Kite
