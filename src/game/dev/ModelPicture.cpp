#include "game/dev/ModelPicture.h"

#include <algorithm>

#include "engine/anim/Animator.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "presentation/dolls/AircraftDollDataHolder.h"

namespace Corvane::Falvora {

static constexpr float SmallestSeen = 0.1f;

/// Only what can be seen stays: nothing flies, sounds or collides here.
static void KeepLooks(SceneObject& object) {
    std::vector<Component*> others;
    for (auto& component : object.Components()) {
        bool isLook = dynamic_cast<MeshRenderer*>(component.get()) || dynamic_cast<Animator*>(component.get());
        if (!isLook) others.push_back(component.get());
    }
    for (Component* component : others) object.DestroyComponent(*component);
    for (auto& child : object.Children()) KeepLooks(*child);
}

ModelPicture::ModelPicture(GameWorld& game, const std::string& model) {
    auto original = game.assets.Load<Template>(model);
    if (!original) throw ArgumentError("There is no model " + model);
    _model = &game.world.Instantiate(*original, {.beforeInjection = KeepLooks});
    if (SceneObject* vapour = _model->FindBelow("Vapour")) vapour->SetActive(false);
    std::vector<MeshRenderer*> renderers = _model->GetAllBelow<MeshRenderer>();
    if (renderers.empty()) throw ArgumentError(model + " can't be seen");

    // What the camera sees of it, measured along the camera's own axes.
    const Vector3 forward = -glm::normalize(Vector3(0.75f, 0.5f, 0.85f));
    const Quaternion toCamera = glm::inverse(LookRotation(forward));
    auto* aircraft = original->Get<AircraftDollDataHolder>();
    Bounds seen;
    for (MeshRenderer* renderer : renderers) {
        if (aircraft) renderer->SetMaterial(aircraft->DefaultMaterial());
        if (renderer->Object().WorldScale().x < SmallestSeen) continue;  // folded gear
        for (const MeshVertex& vertex : renderer->mesh->Vertices()) {
            Bounds corner{toCamera * Vector3(renderer->Object().ToWorld() * Vector4(vertex.position, 1))};
            seen = seen.extents == Vector3(0) && seen.center == Vector3(0) ? corner : seen.Including(corner);
        }
    }

    _camera = &game.world.Create("Camera");
    Camera& camera = _camera->Add<Camera>();
    camera.fieldOfView = 12;
    camera.background = Camera::Background::Color;
    constexpr float Margin = 1.06f;
    float half = std::max(seen.extents.y, seen.extents.x / camera.Aspect()) * Margin;
    float distance = half / std::tan(camera.fieldOfView / 2 / DegreesPerRadian) + seen.extents.z;
    _camera->SetPose(glm::inverse(toCamera) * seen.center - forward * distance, LookRotation(forward));

    Surroundings& light = game.graphics.surroundings;
    light.fogMode = FogMode::Off;
    light.sunWay = {0.5f, -0.75f, -0.45f};
}

ModelPicture::~ModelPicture() {
    if (_model) _model->Destroy();
    if (_camera) _camera->Destroy();
}

void ModelPicture::SetBackground(const Color& color) {
    _camera->Get<Camera>()->backgroundColor = color;
}

std::unique_ptr<Texture> ModelPicture::CutOut(const Texture& onBlack, const Texture& onWhite) {
    auto picture = std::make_unique<Texture>(onBlack.Width() / 2, onBlack.Height() / 2);
    std::uint8_t* bytes = picture->Pixels().data();
    for (int y = 0; y < picture->Height(); ++y) {
        for (int x = 0; x < picture->Width(); ++x) {
            float red = 0, green = 0, blue = 0, seen = 0;
            for (int part = 0; part < 4; ++part) {
                int fromX = x * 2 + part % 2, fromY = y * 2 + part / 2;
                Color color = onBlack.Pixel(fromX, fromY);
                red += color.r, green += color.g, blue += color.b;
                seen += 1 - Clamp01(onWhite.Pixel(fromX, fromY).g - color.g);
            }
            for (float value : {red, green, blue})
                *bytes++ = std::uint8_t(seen > 0 ? std::min(value / seen, 1.0f) * 255 : 0);
            *bytes++ = std::uint8_t(seen / 4 * 255);
        }
    }
    return picture;
}

}  // namespace Corvane::Falvora
