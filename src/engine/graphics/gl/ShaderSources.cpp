#include "engine/graphics/gl/ShaderSources.h"

#pragma clang diagnostic ignored "-Wc23-extensions"

namespace Kite::ShaderSources {

const std::string_view Head = "#version 300 es\n";

static constexpr char CommonText[] = {
#embed "shaders/Common.glsl"
};
const std::string_view Common(CommonText, sizeof CommonText);

static constexpr char MeshVertexText[] = {
#embed "shaders/MeshVertex.glsl"
};
const std::string_view MeshVertex(MeshVertexText, sizeof MeshVertexText);

static constexpr char MeshPixelText[] = {
#embed "shaders/MeshPixel.glsl"
};
const std::string_view MeshPixel(MeshPixelText, sizeof MeshPixelText);

static constexpr char SkyVertexText[] = {
#embed "shaders/SkyVertex.glsl"
};
const std::string_view SkyVertex(SkyVertexText, sizeof SkyVertexText);

static constexpr char SkyPixelText[] = {
#embed "shaders/SkyPixel.glsl"
};
const std::string_view SkyPixel(SkyPixelText, sizeof SkyPixelText);

static constexpr char WaterVertexText[] = {
#embed "shaders/WaterVertex.glsl"
};
const std::string_view WaterVertex(WaterVertexText, sizeof WaterVertexText);

static constexpr char WaterPixelText[] = {
#embed "shaders/WaterPixel.glsl"
};
const std::string_view WaterPixel(WaterPixelText, sizeof WaterPixelText);

static constexpr char SpriteVertexText[] = {
#embed "shaders/SpriteVertex.glsl"
};
const std::string_view SpriteVertex(SpriteVertexText, sizeof SpriteVertexText);

static constexpr char SpritePixelText[] = {
#embed "shaders/SpritePixel.glsl"
};
const std::string_view SpritePixel(SpritePixelText, sizeof SpritePixelText);

static constexpr char CanvasVertexText[] = {
#embed "shaders/CanvasVertex.glsl"
};
const std::string_view CanvasVertex(CanvasVertexText, sizeof CanvasVertexText);

static constexpr char CanvasPixelText[] = {
#embed "shaders/CanvasPixel.glsl"
};
const std::string_view CanvasPixel(CanvasPixelText, sizeof CanvasPixelText);

static constexpr char ScreenVertexText[] = {
#embed "shaders/ScreenVertex.glsl"
};
const std::string_view ScreenVertex(ScreenVertexText, sizeof ScreenVertexText);

static constexpr char BrightPixelText[] = {
#embed "shaders/BrightPixel.glsl"
};
const std::string_view BrightPixel(BrightPixelText, sizeof BrightPixelText);

static constexpr char BlurPixelText[] = {
#embed "shaders/BlurPixel.glsl"
};
const std::string_view BlurPixel(BlurPixelText, sizeof BlurPixelText);

static constexpr char FinishPixelText[] = {
#embed "shaders/FinishPixel.glsl"
};
const std::string_view FinishPixel(FinishPixelText, sizeof FinishPixelText);

}  // namespace Kite::ShaderSources
