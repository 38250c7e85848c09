#include "presentation/effects/MainMenuLighting.h"

#include "engine/graphics/Light.h"
#include "engine/graphics/ShaderGlobals.h"

namespace Corvane::Falvora::Effects {

static const NameId LightColors("_lightColor"), LightPlaces("_lightCoord");
static const NameId PlaneLamp("MATERIAL_DIFFUSE_SPECULAR_ADD");

static Vector4 Shine(const Light& light) {
    return Vector4(light.color.r, light.color.g, light.color.b, light.color.a) * light.intensity;
}

void MainMenuLighting::Describe(Type<MainMenuLighting>& type) {
    type.Fields<&MainMenuLighting::pointLight>();
}

void MainMenuLighting::OnFrame() {
    constexpr float LeastRange = 0.001f;
    std::vector<Vector4> lightColor, lightTransform;
    for (auto& light : pointLight) {
        lightColor.push_back(Shine(*light));
        lightTransform.emplace_back(light->Object().Position(), 1 / std::max(light->range, LeastRange));
    }
    ShaderGlobals::SetVectors(LightColors, lightColor);
    ShaderGlobals::SetVectors(LightPlaces, lightTransform);
    SetEnabled(false);
}

/// They would go on shining in the battle.
void MainMenuLighting::OnDestroy() {
    ShaderGlobals::SetVectors(LightColors, {});
    ShaderGlobals::SetVectors(LightPlaces, {});
}

void MainMenuPlaneLighting::Describe(Type<MainMenuPlaneLighting>& type) {
    type.Fields<&MainMenuPlaneLighting::pointLight>();
}

void MainMenuPlaneLighting::OnEnable() {
    ShaderGlobals::SetKeyword(PlaneLamp, true);
}

void MainMenuPlaneLighting::OnFrame() {
    SetEnabled(false);
    ShaderGlobals::SetKeyword(PlaneLamp, true);
    ShaderGlobals::SetVector("_PointLightColor", Shine(*pointLight));
    ShaderGlobals::SetVector("_PointLightDir", Vector4(pointLight->Object().Position(), 0));
}

void MainMenuPlaneLighting::OnDisable() {
    ShaderGlobals::SetKeyword(PlaneLamp, false);
}

}  // namespace Corvane::Falvora::Effects
