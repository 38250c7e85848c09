#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// A view to which the hangar's camera glides.
struct CameraViewPreset {
    static void Describe(Type<CameraViewPreset>& type) {
        using Self = CameraViewPreset;
        type.Fields<&Self::Rotation, &Self::BoundingBox, &Self::Zoom, &Self::Fov, &Self::CheckColliders,
                    &Self::EnableControl, &Self::StartByDefault>();
    }

    Vector2 Rotation{0};          // pitch and yaw, degrees
    Vector3 BoundingBox{0};       // half the size of what the camera keeps clear of, besides its distance
    float Zoom = 0;               // its distance
    float Fov = 50;               // degrees
    bool CheckColliders = false;  // there it rises over what it comes too near
    bool EnableControl = false;   // there the player may move it
    bool StartByDefault = false;
};

}  // namespace Corvane::Falvora::Effects
