#pragma once

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Trail.h"

namespace Kite {

/// Leaves a ribbon in the air behind its object.
class TrailRenderer : public VisibleComponent, public TrailSettings {
public:
    using Base = VisibleComponent;

    bool isEmitting = true;
    void Clear() { _trail.Clear(); }
    bool IsEmpty() const { return _trail.IsEmpty(); }

    void OnDisable() override;
    void Advance(float seconds) override;
    void Show(Frame& frame) override;
    static void Describe(Type<TrailRenderer>& type);

private:
    Trail _trail;
};

}  // namespace Kite
