#pragma once

#include <memory>

#include "core/InstanceOfWorld.h"
#include "core/Namespaces.h"
#include "engine/base/NameId.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Texture3D.h"

namespace Corvane::Falvora::Effects::ImageProcessing {

enum class TonemapListMenu { Off, Lut3D };
enum class SkyboxTypeListMenu { Cubemap, Octohedron };

/// Tells the shaders of a scene's sky pictures, fog and colour table, once, when the scene starts. The lowest quality
/// level gets plain fog and no table, so a map must look right without one. One to a scene.
class ImageProcessingManager : public Component {
public:
    /// The one that started last; none once its scene is gone.
    static constexpr InstanceOfWorld<ImageProcessingManager> Instance{};
    static void SetGlobalKeyword(NameId keyword, bool state);

    void ApllyImageProcessing() const;
    static void DisableProcessing();

    TonemapListMenu tonemapListMenu = TonemapListMenu::Off;
    std::shared_ptr<Texture3D> Lut3DTexture;

    // Without pictures the sky is painted as the scene's `Sky` says.
    SkyboxTypeListMenu skyboxTypeListMenu = SkyboxTypeListMenu::Cubemap;
    std::shared_ptr<Texture> MainSkyboxCubemap, MainSkyboxTexTop, MainSkyboxTexBottom, MainFogCubemap;
    float MainSkyboxCubemapLod = 0, MainSkyboxCubemapLodDistance = 10000;
    float SkyboxIntencity = 1, SkyboxHeightCorrect = 0;

    bool fogEnable = false;
    Color FogMainColor, FogMainColorSimple;
    float FogGlobalVisibility = 100;      // of the fog itself, in percent
    float FogGlobalBorderRadius = 60000;  // where it hides nearly all

    // The fog's glow around the sun.
    bool InscatteringEnable = false;
    Color InscatteringColor;
    float InscatteringShape = 0;  // 0 wide, 1 narrow
    float InscatteringIntensity = 0.2f, InscatteringStartDistance = 0, InscatteringTransitionWideness = 1;

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override { DisableProcessing(); }
    static void Describe(Type<ImageProcessingManager>& type);

private:
    void ApplySky() const;
    void ApplyFog(bool isSimple) const;
    void ApplyInscattering(bool isOn) const;
};

/// Marks the camera from whose pictures colour tables are made.
class ImageProcessingFrameCapture : public Component {};

}  // namespace Corvane::Falvora::Effects::ImageProcessing
