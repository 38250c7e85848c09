#pragma once

#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Hands the menu's lamps to the shaders, once, since they never move. Their lights are authored switched off, or they
/// would shine twice.
class MainMenuLighting : public Component {
public:
    static void Describe(Type<MainMenuLighting>& type);

    void OnFrame() override;
    void OnDestroy() override;

private:
    std::vector<Ref<Light>> pointLight;
};

/// The same for the one lamp that brings out the aircraft's paint.
class MainMenuPlaneLighting : public Component {
public:
    static void Describe(Type<MainMenuPlaneLighting>& type);

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override { OnDisable(); }

private:
    Ref<Light> pointLight;
};

}  // namespace Corvane::Falvora::Effects
