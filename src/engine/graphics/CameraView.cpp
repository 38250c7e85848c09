#include "engine/graphics/CameraView.h"

#include <cmath>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Kite {

Matrix4 CameraView::View() const {
    Matrix4 view = glm::mat4_cast(glm::conjugate(rotation));
    view[3] = view * Vector4(-position, 1);
    return view;
}

Matrix4 CameraView::Projection() const {
    return glm::perspectiveLH_NO(fieldOfView / DegreesPerRadian, aspect, nearPlane, farPlane);
}

Vector3 CameraView::WorldToViewport(const Vector3& point) const {
    Vector3 seen = glm::conjugate(rotation) * (point - position);
    constexpr float LeastDepth = 1e-4f;
    float depth = std::abs(seen.z) < LeastDepth ? std::copysign(LeastDepth, seen.z) : seen.z;
    float halfHeight = depth * std::tan(fieldOfView / DegreesPerRadian / 2);
    return {0.5f + 0.5f * seen.x / (halfHeight * aspect), 0.5f + 0.5f * seen.y / halfHeight, seen.z};
}

Frustum::Frustum(const CameraView& camera) {
    Matrix4 rows = glm::transpose(camera.Projection() * camera.View());
    _planes = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1],
               rows[3] - rows[1], rows[3] + rows[2], rows[3] - rows[2]};
    for (Vector4& plane : _planes) plane /= glm::length(Vector3(plane));
}

bool Frustum::Sees(const Vector3& center, float radius) const {
    for (const Vector4& plane : _planes) {
        if (glm::dot(Vector3(plane), center) + plane.w < -radius) return false;
    }
    return true;
}

}  // namespace Kite
