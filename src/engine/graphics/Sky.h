#pragma once

#include "engine/graphics/Graphics.h"

namespace Kite {

/// The scene's light, air and sky. It sets `Graphics::surroundings` once, when it
/// is created; from then on the game may change them there.
class Sky : public Component, public Surroundings {
public:
    void OnCreate() override;
    void OnDestroy() override;  // the next scene begins with ordinary weather
    static void Describe(Type<Sky>& type);
};

}  // namespace Kite
