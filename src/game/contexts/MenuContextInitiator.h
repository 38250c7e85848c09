/*
 * Declares the initiator of the menu scene, which holds references to the hangar's objects and
 * passes them to the menu context.
 */
#pragma once

#include "game/contexts/BInjectInitiator.h"

namespace Corvane::Falvora {

inline namespace Effects {
class HangarCartSystem;
class HangarChestController;
class HangarController;
class PostProcessManager;
class SmoothOrbitCam;
}  // namespace Effects

/// The main menu with its hangar.
class MenuContextInitiator : public BInjectInitiator {
public:
    using Base = BInjectInitiator;
    static void Describe(Type<MenuContextInitiator>& type);

    void OnCreate() override;

private:
    // None of these five may be empty when OnCreate runs, for it has no fallback for a missing
    // one.
    Ref<HangarController> _hangar;
    Ref<SmoothOrbitCam> _camera;
    Ref<HangarCartSystem> _cartSystem;
    Ref<HangarChestController> _chestController;
    Ref<PostProcessManager> _postProcessManager;
};

}  // namespace Corvane::Falvora
