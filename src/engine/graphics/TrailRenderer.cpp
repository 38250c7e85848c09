#include "engine/graphics/TrailRenderer.h"

namespace Kite {

void TrailRenderer::OnDisable() {
    VisibleComponent::OnDisable();
    _trail.Clear();
}

void TrailRenderer::Advance(float seconds) {
    _trail.Step(seconds, Object().Position(), isEmitting, *this);
}

void TrailRenderer::Show(Frame& frame) {
    if (!_trail.IsEmpty()) _trail.Show(frame.ribbons, frame.ribbonPoints, *this, Object().Layer());
}

void TrailRenderer::Describe(Type<TrailRenderer>& type) {
    using T = TrailRenderer;
    type.Fields<&T::isEmitting, &T::lifetime, &T::pointDistance, &T::widthOverLife, &T::width, &T::colorOverLife,
                &T::color, &T::isAdditive>();
}

}  // namespace Kite
