#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "engine/graphics/CameraView.h"
#include "engine/graphics/DrawList2D.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Sprites.h"

namespace Kite {

class HeightMap;

/// One mesh at one place.
struct MeshItem {
    const Mesh* mesh = nullptr;
    const Material* material = nullptr;
    const MaterialValues* properties = nullptr;  // these come before the material's own values
    Matrix4 pose{1};
    int layer = 0;
    // Only drawn from that far. Steps of detail are items with ranges that overlap, and fade into each other.
    float nearest = 0, farthest = std::numeric_limits<float>::max();
    float appearing = 0, vanishing = 0;  // the first and the last metres of that range, over which it does so
    // Land stays until the next step lies on it: between these distances its corners rise by their `uv.x`, to where
    // those of the next are, which then appears on it like paint.
    float settlingFrom = 0, settlingTo = 0;

    /// 0 to 1: how much of it is seen from so far.
    float ShareAt(float distance) const {
        if (distance < nearest || distance >= farthest) return 0;
        const float come = appearing > 0 ? (distance - nearest) / appearing : 1;
        const float left = vanishing > 0 ? (farthest - distance) / vanishing : 1;
        return std::min({come, left, 1.0f});
    }
};

struct PointLight {
    Vector3 position{0};
    float range = 10;
    Color color;
    float intensity = 1;
};

/// A bright light that the lens scatters, hidden by what stands before it.
struct FlareItem {
    std::uint64_t id = 0;  // the same in every frame, so that it fades smoothly
    Vector3 position{0};
    bool isFarAway = false;  // `position` is a direction: the sun
    Color color;
    float brightness = 1;
    std::uint8_t layer = 0;
    float scale = 1;  // 1: as large as the sun's
};

struct WaterLook {
    Color shallow{0.24f, 0.62f, 0.66f};
    Color deep{0.05f, 0.26f, 0.40f};
    float waves = 1;         // 0 a mirror
    float clearness = 0.6f;  // how well the ground can be seen from above
};

/// The ground, on which smoke lies. What is drawn of it are meshes.
struct LandItem {
    const HeightMap* heights;
    Vector3 origin;
};

struct WaterItem {
    WaterLook look;
    float height = 0;
    int layer = 0;
};

enum class FogMode : std::uint8_t { Off, Linear, Exponential, ExponentialSquared };

/// The light, the air and the sky of a scene.
struct Surroundings {
    // The sun's light falls along `sunWay`.
    Vector3 sunWay{0.45f, -0.62f, 0.64f};
    Color sunColor{1, 0.95f, 0.86f};
    float sunIntensity = 1.25f;

    Color skyLight{0.62f, 0.74f, 0.90f};     // from above
    Color groundLight{0.46f, 0.44f, 0.40f};  // thrown back from below
    float ambientIntensity = 1;

    bool hasSky = true;
    Color zenith{0.18f, 0.46f, 0.80f};
    Color horizon{0.74f, 0.85f, 0.93f};
    Color cloudColor{1, 1, 1};
    float clouds = 0.45f;  // 0 none, 1 overcast
    float cloudSpeed = 1;

    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor{0.72f, 0.82f, 0.90f};
    float fogDensity = 0.00008f;
    float fogStart = 0, fogEnd = 10000;  // linear fog
};

template <class T>
class Type;

/// What happens to the finished picture.
struct PostProcessSettings {
    float glow = 0.45f;           // how much bright things shine into their surroundings
    float glowThreshold = 0.94f;  // what counts as bright, 0 to 1
    static void Describe(Type<PostProcessSettings>& type);
};

/// One camera's part in the picture.
struct ViewItem {
    enum class Background : std::uint8_t { Sky, Color, Keep };  // `Keep`: over what earlier ones drew

    CameraView camera;
    const RenderTexture* target = nullptr;  // none: the screen
    Background background = Background::Sky;
    Color backgroundColor{0, 0, 0, 1};
    std::uint32_t layers = ~0u;  // one bit a layer
    const std::array<float, 32>* cullDistances = nullptr;
    const PostProcessSettings* post = nullptr;  // none: the picture stays as it was drawn
};

/// All that one picture shows, gathered anew for each. Nothing is owned: it must
/// live until `Renderer::Draw` returns. Keep the frame itself and `Clear` it, so
/// that its lists keep their memory.
struct Frame {
    static constexpr double WholeDrift = 100'000;  // seconds, then waves and clouds are where they began

    float time = 0;     // moves them
    float seconds = 0;  // real time since the last one
    Surroundings surroundings;
    std::vector<ViewItem> views;  // in the order of drawing
    std::vector<MeshItem> meshes;
    std::vector<PointLight> lights;
    std::vector<Billboard> sprites;
    std::vector<Ribbon> ribbons;
    std::vector<RibbonPoint> ribbonPoints;
    std::vector<FlareItem> flares;
    std::vector<LandItem> lands;
    std::vector<WaterItem> waters;
    std::vector<const DrawList2D*> canvases;

    /// Whether a mesh that will soon be in sight may be built now: only one for each picture, so that none is late.
    bool MayBuildAhead() { return !std::exchange(hasBuiltAhead, true); }
    bool hasBuiltAhead = false;

    void Clear() {
        hasBuiltAhead = false;
        views.clear();
        meshes.clear();
        lights.clear();
        sprites.clear();
        ribbons.clear();
        ribbonPoints.clear();
        flares.clear();
        lands.clear();
        waters.clear();
        canvases.clear();
    }
};

}  // namespace Kite
