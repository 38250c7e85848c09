#pragma once

#include <array>

#include "engine/base/Math.h"

namespace Kite {

/// Where a camera stands and what it sees: the maths of looking, without a scene or a window.
struct CameraView {
    Vector3 position{0};
    Quaternion rotation{1, 0, 0, 0};
    float fieldOfView = 60;  // from bottom to top, in degrees
    float aspect = 16.0f / 9;
    float nearPlane = 0.5f;
    float farPlane = 20000;

    Matrix4 View() const;
    Matrix4 Projection() const;

    /// x and y from 0 to 1 across the picture, origin at the lower left, and z
    /// the signed depth in metres. Points behind the camera come out mirrored
    /// through the centre and aren't clamped, so that edge markers can use them.
    Vector3 WorldToViewport(const Vector3& point) const;
};

/// The six faces of what a camera sees, for leaving out what can't be in the picture.
class Frustum {
public:
    explicit Frustum(const CameraView& camera);
    bool Sees(const Vector3& center, float radius) const;

private:
    std::array<Vector4, 6> _planes;  // normals point inwards
};

}  // namespace Kite
