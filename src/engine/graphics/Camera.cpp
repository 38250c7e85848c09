#include "engine/graphics/Camera.h"

#include "engine/graphics/Graphics.h"

namespace Kite {

namespace {
struct RenderTextureSize {
    int width = 256, height = 256;
    static void Describe(Type<RenderTextureSize>& type) {
        type.Fields<&RenderTextureSize::width, &RenderTextureSize::height>();
    }
};
}  // namespace

std::shared_ptr<RenderTexture> AssetKind<RenderTexture>::Read(const AssetFile& file) {
    constexpr int Largest = 4096;
    RenderTextureSize size;
    FieldReader reader(&file.assets, file.path + ".xml");
    ReadFields(TypeOf<RenderTextureSize>(), &size, ParseXml(file.ReadAll(), reader.file), reader);
    if (std::min(size.width, size.height) < 1 || std::max(size.width, size.height) > Largest)
        file.Fail("Width and height go from 1 to " + std::to_string(Largest));
    return std::make_shared<RenderTexture>(size.width, size.height);
}

Camera::~Camera() = default;

Camera* Camera::Main() {
    for (Camera* camera : Graphics::Current().Cameras()) {
        if (!camera->target) return camera;
    }
    return nullptr;
}

void Camera::SetOrder(int order) {
    _order = order;
    Graphics& graphics = Graphics::Of(GetWorld());
    if (std::erase(graphics._cameras, this)) graphics.Add(*this);
}

Vector2 Camera::PictureSize() const {
    return target ? Vector2(target->Width(), target->Height()) : Graphics::Of(GetWorld()).ScreenSize();
}

float Camera::Aspect() const {
    Vector2 size = PictureSize();
    return size.x / std::max(size.y, 1.0f);
}

CameraView Camera::View() const {
    return {Object().Position(), Object().Rotation(), fieldOfView, Aspect(), nearPlane, farPlane};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    return WorldToViewport(point) * Vector3(PictureSize(), 1);
}

void Camera::OnEnable() {
    for (const std::string& name : _seenLayers) {
        if (&name == &_seenLayers.front()) layers = 0;
        layers |= Layers::MaskOf({name});
    }
    for (const std::string& name : _hiddenLayers) layers &= ~Layers::MaskOf({name});
    _seenLayers.clear();  // from now on the mask alone counts
    _hiddenLayers.clear();

    Graphics::Of(GetWorld()).Add(*this);
}

void Camera::OnDisable() {
    std::erase(Graphics::Of(GetWorld())._cameras, this);
}

void Camera::Describe(Type<Camera>& type) {
    type.Fields<&Camera::fieldOfView, &Camera::nearPlane, &Camera::farPlane, &Camera::background,
                &Camera::backgroundColor, &Camera::target>();
    type.Fields<&Camera::_order>();
    type.Field<&Camera::_seenLayers>("layers");
    type.Fields<&Camera::_hiddenLayers>();
}

void PostProcess::Describe(Type<PostProcess>& type) {
    type.Fields<&PostProcess::settings>();
}

}  // namespace Kite
