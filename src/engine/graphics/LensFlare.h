#pragma once

#include "engine/graphics/Graphics.h"

namespace Kite {

/// A bright spot that shines into the lens, hidden by what stands before it.
class LensFlare : public VisibleComponent {
public:
    using Base = VisibleComponent;

    Color color;
    float brightness = 1;
    float scale = 1;
    bool isFarAway = false;  // like the sun: seen against its object's forward axis, wherever the camera is

    void Show(Frame& frame) override;
    static void Describe(Type<LensFlare>& type);
};

}  // namespace Kite
