#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace Kite {

/// What all shaders know of the scene; the same layout as their block "Scene".
/// Colours are amounts of light.
struct SceneBlock {
    Matrix4 viewProjection;
    Vector4 camera;  // w: time
    Vector4 sunWay;  // towards the sun
    Vector4 sunColor;
    Vector4 skyLight;
    Vector4 groundLight;
    Vector4 zenith;
    Vector4 horizon;  // w: how much the fog hides of the sky's lower edge
    Vector4 fogColor;
    Vector4 fogGlow;         // added towards the sun; w: how narrow
    Vector4 fogShape;        // 1 - exp2(-(x d + y d²)) + z d + w
    Vector4 fogDepth;        // d is a way's length times x + y * its rise; z * length + w of the glow is seen
    Vector4 fogCorners[4];   // its colour: low on either side, then high
    Vector4 fogAcross;       // times (way, 1): from 0 to 1 between the sides
    Vector4 fogUpwards;      // the same from low to high
    Vector4 flashColor;      // of lightning, where it strikes
    Vector4 flashWay;        // w: how narrow
    Vector4 lightPlaces[8];  // w: 1 / range
    Vector4 lightColors[8];
    Vector4 counts;  // x: lights, y: detail 1 to 3
};

/// The texts of the shaders. Positions are in the world's left-handed metres.
namespace ShaderSources {
extern const std::string_view Head, Common;
extern const std::string_view MeshVertex, MeshPixel;
extern const std::string_view SkyVertex, SkyPixel;
extern const std::string_view WaterVertex, WaterPixel;
extern const std::string_view SpriteVertex, SpritePixel;
extern const std::string_view CanvasVertex, CanvasPixel;
extern const std::string_view ScreenVertex, BrightPixel, BlurPixel, FinishPixel;
}  // namespace ShaderSources

}  // namespace Kite
