#pragma once

#include <array>
#include <limits>
#include <memory>

#include "engine/graphics/CameraView.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace Kite {

/// Authored as `<RenderTexture width="256" height="256"/>`, for a camera to name as its target.
template <>
struct AssetKind<RenderTexture> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<RenderTexture> Read(const AssetFile& file);
};

/// Sees the scenes from where its object is, along the object's forward axis.
class Camera : public Component {
public:
    using Background = ViewItem::Background;

    /// The active one that draws on the screen; of several the one drawn first. None if there is none.
    static Camera* Main();

    float fieldOfView = 60;  // from bottom to top, in degrees
    float nearPlane = 0.5f;
    float farPlane = 20000;
    Background background = Background::Sky;
    Color backgroundColor{0, 0, 0, 1};
    Layers::Mask layers = Layers::All;
    /// What lies further than its layer's distance isn't drawn.
    std::array<float, 32> cullDistances;
    /// None: the screen.
    std::shared_ptr<RenderTexture> target;

    Camera() { cullDistances.fill(std::numeric_limits<float>::max()); }
    ~Camera() override;

    /// Cameras draw from the lowest to the highest.
    int Order() const { return _order; }
    void SetOrder(int order);

    CameraView View() const;
    float Aspect() const;

    /// 0 to 1 across the picture from its lower left, and the signed depth in
    /// metres; mirrored through the centre for what lies behind.
    Vector3 WorldToViewport(const Vector3& point) const { return View().WorldToViewport(point); }
    /// The same in pixels.
    Vector3 WorldToScreen(const Vector3& point) const;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Type<Camera>& type);

private:
    Vector2 PictureSize() const;

    int _order = 0;
    std::vector<std::string> _seenLayers;  // by name; none: all
    std::vector<std::string> _hiddenLayers;

    friend class Graphics;
};

/// What happens to the picture of the camera on the same object once it is drawn: bright things glow.
class PostProcess : public Component {
public:
    /// May be shared by several; none: the standard ones.
    std::shared_ptr<PostProcessSettings> settings;
    static void Describe(Type<PostProcess>& type);
};

}  // namespace Kite
