#include "engine/graphics/gl/SceneLight.h"

#include <algorithm>

#include "engine/base/Noise.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/Texture.h"

namespace Kite {

namespace {

constexpr int MostSceneLights = 8;
constexpr float FogDistance = 10000;    // where the fog is taken to be when it is coloured
constexpr float StrikeInterval = 2.5f;  // seconds; not every one has its lightning

/// The shaders go back to the screen with a square root, so this is its opposite.
Vector4 LightOf(const Color& color, float strength = 1) {
    return {color.r * color.r * strength, color.g * color.g * strength, color.b * color.b * strength, color.a};
}

void DescribeFog(const Surroundings& around, SceneBlock& block) {
    static const NameId UseFog = "USE_FOG", UseSimpleFog = "USE_FOG_SIMPLE", MainColor = "_FogMainColor",
                        MainValues = "_FogMainParms", Inscattering = "FOG_INSCATTERING",
                        GlowColor = "_InscatteringColor", GlowValues = "_InscatteringParams";
    constexpr float Log2OfE = 1.442695f;

    block.fogColor = LightOf(around.fogColor);
    block.fogShape = Vector4(0);
    block.fogDepth = {1, 0, 0, 1};
    float density = around.fogDensity;
    if (ShaderGlobals::HasKeyword(UseFog) || ShaderGlobals::HasKeyword(UseSimpleFog)) {
        // x: visibility of the fog in percent; y, z: how it thins with the camera's height and a way's rise;
        // w: 1 / the distance at which it hides nearly all
        Vector4 values = ShaderGlobals::GetVector(MainValues);
        Color color = ShaderGlobals::GetColor(MainColor);
        block.fogColor = {color.r, color.g, color.b, 1};
        constexpr float NearlyAll = 2.2f;
        float reach = values.w * NearlyAll * std::sqrt(Clamp01(values.x / 100));
        block.fogShape.y = reach * reach * Log2OfE;
        block.fogDepth.x = 1 - values.y * block.camera.y;
        block.fogDepth.y = -values.z;
    } else if (around.fogMode == FogMode::Linear) {
        float depth = std::max(around.fogEnd - around.fogStart, 0.01f);
        block.fogShape = {0, 0, 1 / depth, -around.fogStart / depth};
    } else if (around.fogMode == FogMode::Exponential) {
        block.fogShape.x = density * Log2OfE;
    } else if (around.fogMode == FogMode::ExponentialSquared) {
        block.fogShape.y = density * density * Log2OfE;
    }

    block.fogGlow = LightOf(around.sunColor, 0.3f * around.sunIntensity);
    block.fogGlow.w = 12;
    if (ShaderGlobals::HasKeyword(Inscattering)) {
        Color glow = ShaderGlobals::GetColor(GlowColor);
        // y: how narrow; z: the distance at which it begins; w: kilometres from there until it is full
        Vector4 values = ShaderGlobals::GetVector(GlowValues);
        block.fogGlow = {glow.r, glow.g, glow.b, 4 + 28 * Clamp01(values.y)};
        block.fogDepth.z = 1 / std::max(values.w * 1000, 1.0f);
        block.fogDepth.w = -values.z * block.fogDepth.z;
    }
}

/// Where a way from the camera ends up between two places on an axis, as a factor for (way, 1).
Vector4 GradientAlong(const Vector3& axis, float from, float to, const Vector3& camera) {
    if (from == to) return Vector4(0);
    return Vector4(axis * FogDistance, Dot(axis, camera) - from) / (to - from);
}

void DescribeFogGradient(SceneBlock& block) {
    static const NameId AlongX = "GRADIENT_FOG_XY", AlongZ = "GRADIENT_FOG_ZY", Places = "_FogDistance",
                        Corners[] = {"_FogColor0", "_FogColor1", "_FogColor2", "_FogColor3"};
    std::ranges::fill(block.fogCorners, block.fogColor);
    const bool isAlongX = ShaderGlobals::HasKeyword(AlongX);
    if (!isAlongX && !ShaderGlobals::HasKeyword(AlongZ)) return;

    for (int i = 0; i < 4; ++i) {
        const Color tint = ShaderGlobals::GetColor(Corners[i]);
        block.fogCorners[i] += (LightOf(tint) - block.fogColor) * tint.a;
    }
    const Vector4 places = ShaderGlobals::GetVector(Places);
    block.fogAcross = GradientAlong(isAlongX ? Axis::Right : Axis::Forward, places.x, places.y, Vector3(block.camera));
    block.fogUpwards = GradientAlong(Axis::Up, places.z, places.w, Vector3(block.camera));
}

/// A panorama's light in a direction, blurred over so many pixels to either side.
Vector3 LightInPanorama(const Texture& picture, const Vector3& way, float blur) {
    constexpr int Samples = 4;  // to either side
    const float x = (std::atan2(way.x, way.z) / (2 * Pi) + 0.5f) * float(picture.Width());
    const float y = std::acos(std::clamp(way.y, -1.0f, 1.0f)) / Pi * float(picture.Height() - 1);
    Vector3 sum{0};
    for (int i = -Samples; i <= Samples; ++i) {
        const float column = Repeat(x + blur * float(i) / Samples, float(picture.Width()));
        sum += Vector3(LightOf(picture.Pixel(int(column), int(y))));
    }
    return sum / float(2 * Samples + 1);
}

/// Tints the fog's four corners by what the scene's panorama of fog shows there. Without a gradient they are the
/// sides of the view.
void DescribeFogPicture(const CameraView& camera, SceneBlock& block) {
    static const NameId UseFog = "USE_FOG", Picture = "_FogCubemap", PictureValues = "_FogCubemapParms";
    const auto picture = ShaderGlobals::HasKeyword(UseFog) ? ShaderGlobals::GetTexture(Picture) : nullptr;
    if (!picture) return;

    Vector3 ahead{0}, aside = Normalize(Vector3(block.fogAcross));
    if (aside == ZeroVector) {
        ahead = Normalize(ProjectOnPlane(camera.rotation * Axis::Forward, Axis::Up));
        aside = Cross(Axis::Up, ahead);
        block.fogAcross = Vector4(aside * std::sqrt(0.5f), 0.5f);
        block.fogUpwards = Vector4(Axis::Up * 2.0f, 0);
    }
    // x: brightness; y: 1 / the distance from which on it grows sharper; z: how often it is halved to blur it
    const Vector4 values = ShaderGlobals::GetVector(PictureValues);
    const float blur = std::exp2(values.z / std::max(values.y * FogDistance, 1.0f)) - 1;
    for (int i = 0; i < 4; ++i) {
        const Vector3 way = Normalize(ahead + (i % 2 ? aside : -aside)) + Axis::Up * (i < 2 ? 0.0f : 0.6f);
        block.fogCorners[i] *= Vector4(LightInPanorama(*picture, Normalize(way), blur) * values.x, 1);
    }
}

void DescribeLightning(float time, SceneBlock& block) {
    static const NameId StrikeColor = "_LightningColor", StrikeWay = "_LightningDirection";
    const Color flash = LightningGlow(time);
    block.skyLight += Vector4(flash.r, flash.g, flash.b, 0) * 0.6f;
    block.flashColor = ShaderGlobals::GetVector(StrikeColor) * flash.a;
    block.flashWay = ShaderGlobals::GetVector(StrikeWay);
}

void AddSceneLight(SceneBlock& block, int& count, const Vector3& place, float range, const Vector4& light) {
    if (count >= MostSceneLights) return;
    block.lightPlaces[count] = Vector4(place, 1 / std::max(range, 0.001f));
    block.lightColors[count++] = light;
}

}  // namespace

float FogAmount(const SceneBlock& scene, float far, float rise) {
    constexpr float Thinnest = 0.4f;
    const float depth = far * std::max(scene.fogDepth.x + scene.fogDepth.y * rise, Thinnest);
    const Vector4& s = scene.fogShape;
    return Clamp01(1 - std::exp2(-depth * (s.x + s.y * depth)) + s.z * depth + s.w);
}

float LightningPlace(float time) {
    constexpr float GoldenShare = 0.618f;
    return Repeat(std::floor(time / StrikeInterval) * GoldenShare, 1);
}

Color LightningGlow(float time) {
    static const NameId Thunderstorm = "USE_EFFECT_THUNDERSTORM", SkyColor = "_LightningSkyColor";
    if (!ShaderGlobals::HasKeyword(Thunderstorm)) return {0, 0, 0, 0};
    // Now and then a flash that flickers while it fades.
    constexpr float Lasts = 0.8f;  // seconds
    const float strike = Noise(std::floor(time / StrikeInterval) * 7.31f, 3.7f), since = Repeat(time, StrikeInterval);
    const float flash =
        strike > 0.55f && since < Lasts ? std::exp(-since * 5) * (0.6f + 0.4f * std::sin(since * 60)) : 0;
    Color color = ShaderGlobals::GetColor(SkyColor);
    return {color.r * flash, color.g * flash, color.b * flash, flash};
}

SceneBlock DescribeScene(const Frame& frame, const ViewItem& view, const Matrix4& viewProjection) {
    static const NameId Places = "_lightCoord", Colors = "_lightColor", AddLamp = "MATERIAL_DIFFUSE_SPECULAR_ADD",
                        LampPlace = "_PointLightDir", LampColor = "_PointLightColor";
    const Surroundings& around = frame.surroundings;
    SceneBlock block{};
    block.viewProjection = viewProjection;
    block.camera = Vector4(view.camera.position, frame.time);
    block.sunWay = Vector4(-Normalize(around.sunWay), 0);
    block.sunColor = LightOf(around.sunColor, around.sunIntensity);
    block.skyLight = LightOf(around.skyLight, around.ambientIntensity);
    block.groundLight = LightOf(around.groundLight, around.ambientIntensity);
    block.zenith = LightOf(around.zenith);
    block.horizon = LightOf(around.horizon);
    DescribeFog(around, block);
    DescribeFogGradient(block);
    DescribeFogPicture(view.camera, block);
    DescribeLightning(frame.time, block);

    constexpr float SkyDistance = 26000;
    block.horizon.w = FogAmount(block, SkyDistance, -block.camera.y);

    int count = 0;
    if (ShaderGlobals::MaximumDetail() >= 200) {
        for (const PointLight& light : frame.lights) {
            if (Distance(light.position, view.camera.position) > light.range + view.camera.farPlane) continue;
            AddSceneLight(block, count, light.position, light.range, LightOf(light.color, light.intensity));
        }
        const std::vector<Vector4>&places = ShaderGlobals::GetVectors(Places),
              &colors = ShaderGlobals::GetVectors(Colors);
        for (std::size_t i = 0; i < std::min(places.size(), colors.size()); ++i) {
            AddSceneLight(block, count, Vector3(places[i]), 1 / std::max(places[i].w, 1e-6f), colors[i]);
        }
        if (ShaderGlobals::HasKeyword(AddLamp)) {
            constexpr float LampRange = 30;
            AddSceneLight(block, count, Vector3(ShaderGlobals::GetVector(LampPlace)), LampRange,
                          ShaderGlobals::GetVector(LampColor));
        }
    }
    block.counts = {float(count), float(std::clamp(ShaderGlobals::MaximumDetail() / 100, 1, 3)), 0, 0};
    return block;
}

}  // namespace Kite
