#include "engine/graphics/gl/SceneLight.h"

#include <algorithm>

#include "engine/base/Noise.h"
#include "engine/graphics/ShaderGlobals.h"

namespace Kite {

namespace {

constexpr int MostSceneLights = 8;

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
    float density = around.fogDensity;
    if (ShaderGlobals::HasKeyword(UseFog) || ShaderGlobals::HasKeyword(UseSimpleFog)) {
        // x: visibility of the fog in percent; w: 1 / the distance at which it hides nearly all
        Vector4 values = ShaderGlobals::GetVector(MainValues);
        Color color = ShaderGlobals::GetColor(MainColor);
        block.fogColor = {color.r, color.g, color.b, 1};
        constexpr float NearlyAll = 2.2f;
        float reach = values.w * NearlyAll * std::sqrt(Clamp01(values.x / 100));
        block.fogShape.y = reach * reach * Log2OfE;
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
        Vector4 values = ShaderGlobals::GetVector(GlowValues);
        block.fogGlow = {glow.r, glow.g, glow.b, 4 + 28 * Clamp01(values.y)};
    }
}

/// Where a way from the camera ends up between two places on an axis, as a factor for (way, 1).
Vector4 GradientAlong(const Vector3& axis, float from, float to, const Vector3& camera) {
    constexpr float FogDistance = 10000;  // where the fog is taken to be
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

Color LightningGlow(float time) {
    static const NameId Thunderstorm = "USE_EFFECT_THUNDERSTORM", SkyColor = "_LightningSkyColor";
    if (!ShaderGlobals::HasKeyword(Thunderstorm)) return {0, 0, 0, 0};
    // Now and then a flash that flickers while it fades.
    float strike = Noise(std::floor(time / 2.5f) * 7.31f, 3.7f), since = time - std::floor(time / 2.5f) * 2.5f;
    float flash = strike > 0.55f ? std::exp(-since * 5) * (0.6f + 0.4f * std::sin(since * 60)) : 0;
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
    DescribeLightning(frame.time, block);

    constexpr float SkyDistance = 26000;
    const Vector4& s = block.fogShape;
    block.horizon.w = Clamp01(1 - std::exp2(-SkyDistance * (s.x + s.y * SkyDistance)) + s.z * SkyDistance + s.w);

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
