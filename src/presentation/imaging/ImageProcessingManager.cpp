#include "presentation/imaging/ImageProcessingManager.h"

#include "engine/graphics/Colors.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects::ImageProcessing {

void ImageProcessingManager::Describe(Type<ImageProcessingManager>& type) {
    using Self = ImageProcessingManager;
    type.Fields<&Self::tonemapListMenu, &Self::Lut3DTexture, &Self::skyboxTypeListMenu>();
    type.Fields<&Self::MainSkyboxCubemap, &Self::MainSkyboxTexTop, &Self::MainSkyboxTexBottom, &Self::MainFogCubemap>();
    type.Fields<&Self::MainSkyboxCubemapLod, &Self::MainSkyboxCubemapLodDistance, &Self::SkyboxIntencity,
                &Self::SkyboxHeightCorrect>();
    type.Fields<&Self::fogEnable, &Self::FogMainColor, &Self::FogMainColorSimple, &Self::FogGlobalVisibility,
                &Self::FogGlobalBorderRadius>();
    type.Fields<&Self::InscatteringEnable, &Self::InscatteringColor, &Self::InscatteringShape,
                &Self::InscatteringIntensity, &Self::InscatteringStartDistance,
                &Self::InscatteringTransitionWideness>();
}

/// Before any start, so that zones find it wherever they stand in the scene.
void ImageProcessingManager::OnCreate() {
    Instance = this;
}

void ImageProcessingManager::OnStart() {
    ShaderGlobals::SetFloat("_SkyboxCameraAltitude", 0);
    ApllyImageProcessing();
}

void ImageProcessingManager::SetGlobalKeyword(NameId keyword, bool state) {
    ShaderGlobals::SetKeyword(keyword, state);
}

void ImageProcessingManager::ApllyImageProcessing() const {
    constexpr int DetailPerLevel = 100;
    const bool isLow = Quality::Level() == 0;
    ShaderGlobals::SetMaximumDetail(DetailPerLevel * (Quality::Level() + 1));
    ApplySky();
    ApplyFog(isLow);
    ApplyInscattering(fogEnable && InscatteringEnable && !isLow);

    const bool hasTable = !isLow && Lut3DTexture && tonemapListMenu == TonemapListMenu::Lut3D;
    ShaderGlobals::SetTexture3D("_lut3D", hasTable ? Lut3DTexture : nullptr);
    SetGlobalKeyword("TONEMAP_LUT3D", hasTable);
}

void ImageProcessingManager::ApplySky() const {
    const bool isCubemap = skyboxTypeListMenu == SkyboxTypeListMenu::Cubemap;
    ShaderGlobals::SetTexture("_SkyboxCubemap", isCubemap ? MainSkyboxCubemap : nullptr);
    ShaderGlobals::SetTexture("_SkyboxTexTop", isCubemap ? nullptr : MainSkyboxTexTop);
    ShaderGlobals::SetTexture("_SkyboxTexBottom", isCubemap ? nullptr : MainSkyboxTexBottom);
    SetGlobalKeyword("SKYBOX_CUBEMAP", isCubemap);
}

void ImageProcessingManager::ApplyFog(bool isSimple) const {
    constexpr float SmallestRadius = 0.000001f, HeightScale = 0.0001f;
    SetGlobalKeyword("USE_FOG", fogEnable && !isSimple);
    SetGlobalKeyword("USE_FOG_SIMPLE", fogEnable && isSimple);
    if (!fogEnable) return;

    const float height = isSimple ? 0 : SkyboxHeightCorrect * HeightScale;
    ShaderGlobals::SetColor("_FogMainColor", ToLinear(isSimple ? FogMainColorSimple : FogMainColor));
    ShaderGlobals::SetVector("_FogMainParms", {FogGlobalVisibility, height, height / 2,
                                               1 / std::max(FogGlobalBorderRadius, SmallestRadius)});
    if (isSimple) return;
    ShaderGlobals::SetTexture("_FogCubemap", MainFogCubemap);
    ShaderGlobals::SetVector("_FogCubemapParms",
                             {SkyboxIntencity, 1 / MainSkyboxCubemapLodDistance, MainSkyboxCubemapLod, 0});
}

void ImageProcessingManager::ApplyInscattering(bool isOn) const {
    SetGlobalKeyword("FOG_INSCATTERING", isOn);
    if (!isOn) return;
    const Color& color = InscatteringColor;
    ShaderGlobals::SetVector("_InscatteringParams",
                             {0, InscatteringShape, InscatteringStartDistance, InscatteringTransitionWideness});
    ShaderGlobals::SetVector("_InscatteringColor", Vector4(color.r, color.g, color.b, color.a) * InscatteringIntensity);
}

void ImageProcessingManager::DisableProcessing() {
    for (const char* keyword : {"TONEMAP_LINEAR", "TONEMAP_LUT3D", "TONEMAP_LUT3D_EXPORT_EXR", "USE_FOG",
                                "USE_FOG_SIMPLE", "FOG_INSCATTERING"})
        SetGlobalKeyword(keyword, false);
}

}  // namespace Corvane::Falvora::Effects::ImageProcessing
