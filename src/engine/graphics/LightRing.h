#pragma once

#include "engine/graphics/Graphics.h"

namespace Kite {

/// A ring of light around its object's forward axis. From afar its line becomes no thinner.
class LightRing : public VisibleComponent {
public:
    using Base = VisibleComponent;

    Color color;
    float radius = 1, width = 0.1f;
    float thinnest = 0.005f;  // in metres for each metre of distance

    void Show(Frame& frame) override;
    static void Describe(Type<LightRing>& type);
};

}  // namespace Kite
