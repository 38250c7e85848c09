#include "engine/graphics/Graphics.h"

#include <algorithm>
#include <limits>

#include "engine/graphics/Camera.h"
#include "engine/graphics/LandCover.h"
#include "engine/graphics/LensFlare.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/LightRing.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sky.h"
#include "engine/graphics/TerrainRenderer.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/graphics/WaterSurface.h"
#include "engine/graphics/Window.h"
#include "engine/scene/Template.h"

namespace Kite {

VisibleComponent::~VisibleComponent() = default;

void VisibleComponent::OnEnable() {
    Graphics::Of(GetWorld())._visible.push_back(this);
}
void VisibleComponent::OnDisable() {
    std::erase(Graphics::Of(GetWorld())._visible, this);
}

void PostProcessSettings::Describe(Type<PostProcessSettings>& type) {
    type.Fields<&PostProcessSettings::glow, &PostProcessSettings::glowThreshold>();
}

Graphics::Graphics(Window* window) : _window(window) {
    if (!window) return;
    _renderer = std::make_unique<Renderer>(*window);
    _renderer->WarmUp();
}

Graphics::~Graphics() = default;

Graphics& Graphics::Of(World& world) {
    auto* part = world.Part<Graphics>();
    return part ? *part : world.AddPart<Graphics>();
}

Vector2 Graphics::ScreenSize() const {
    return _window ? Vector2(_window->Width(), _window->Height()) : _screenSize;
}

std::unique_ptr<Texture> Graphics::ReadPicture() const {
    return _window ? _window->ReadPicture() : nullptr;
}

PicturePace Graphics::Pace() const {
    const Application& application = World::Current().application;
    return PicturePace::On(_window ? _window->RefreshRate() : 0, application.targetFrameRate,
                           application.verticalSyncCount);
}

void Graphics::ShowPicture() {
    if (std::exchange(_hasNewPicture, false)) _window->Swap();
}

void Graphics::Add(Camera& camera) {
    auto place = std::upper_bound(_cameras.begin(), _cameras.end(), &camera,
                                  [](const Camera* a, const Camera* b) { return a->_order < b->_order; });
    _cameras.insert(place, &camera);
}

void Graphics::OnDraw() {
    _frame.Clear();
    _frame.time = float(std::fmod(World::Current().time.now, Frame::WholeDrift));
    _frame.seconds = Time::UnscaledDelta();
    _frame.surroundings = surroundings;
    for (Camera* camera : _cameras) {
        ViewItem& view = _frame.views.emplace_back();
        view.camera = camera->View();
        view.target = camera->target.get();
        view.background = camera->background;
        view.backgroundColor = camera->backgroundColor;
        view.layers = camera->layers;
        view.cullDistances = &camera->cullDistances;
        static const PostProcessSettings Standard;
        auto* post = camera->Get<PostProcess>();
        if (post && post->IsEnabled()) view.post = post->settings ? post->settings.get() : &Standard;
    }
    for (VisibleComponent* visible : _visible) {
        visible->Advance(Time::Delta());
        visible->Show(_frame);
    }
    KeepSmokeAboveGround();
    if (canvases) _frame.canvases = *canvases;
    if (!_renderer || !isDrawing || !_window->IsVisible()) return;
    int wanted = Pace().refreshes;
    if (std::exchange(_verticalSync, wanted) != wanted && !_window->IsOffscreen()) _window->SetVerticalSync(wanted);
    _window->KeepScreenOn(World::Current().application.keepsScreenOn);
    _renderer->Draw(_frame);
    _hasNewPicture = true;
}

/// Smoke and fire roll over the ground and the sea. Their flat pictures would stand in it instead, and be cut off there
/// with a straight edge.
void Graphics::KeepSmokeAboveGround() {
    constexpr float FilledShare = 0.75f;  // of a billow's picture, from its middle
    constexpr float WellsUp = 0.6f;       // of what would be below: else all of that would lie in one row
    constexpr float SteepSlope = 3;       // above one, the ground is up to so many times nearer sideways than below
    const auto liftOver = [](float above, float radius) {
        const float missing = std::max(radius - above, 0.0f);
        return missing + std::min(missing * WellsUp, radius);
    };
    float sea = std::numeric_limits<float>::lowest();
    for (const WaterItem& water : _frame.waters) sea = std::max(sea, water.height);
    for (Billboard& sprite : _frame.sprites) {
        const bool isBillow = sprite.shape == SpriteShape::Puff || sprite.shape == SpriteShape::Flame;
        if (!isBillow || sprite.facing != SpriteFacing::Camera) continue;
        const float radius = std::max(sprite.size.x, sprite.size.y) * 0.5f * FilledShare;
        for (const LandItem& land : _frame.lands) {
            const Vector3 place = sprite.position - land.origin;
            const float above = place.y - land.heights->HeightAt(place.x, place.z);
            if (above > radius * SteepSlope) continue;
            const Vector3 normal = land.heights->NormalAt(place.x, place.z);
            sprite.position += normal * liftOver(above * normal.y, radius);
        }
        sprite.position.y += liftOver(sprite.position.y - sea, radius);
    }
}

void Graphics::AddTypes() {
    KnownTypes::Add<Camera, PostProcess, Light, Sky, LensFlare, LightRing, MeshRenderer, StaticBatch, TerrainRenderer,
                    LandCover, WaterSurface, ParticleSystem, TrailRenderer>();
}

}  // namespace Kite
