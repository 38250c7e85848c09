#pragma once

#include "core/Namespaces.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Shapes2D.h"

namespace Corvane::Aldrix {

/// Draws thin lines in the world into one frame.
struct DebugLines {
    Frame& frame;
    int layer;

    void Line(const Vector3& from, const Vector3& way, Color color) const {
        constexpr float Width = 0.03f;
        frame.ribbons.push_back({std::uint32_t(frame.ribbonPoints.size()), 2, false, std::uint8_t(layer)});
        frame.ribbonPoints.push_back({from, Width, Shapes2D::Pack(color)});
        frame.ribbonPoints.push_back({from + way, Width, Shapes2D::Pack(color)});
    }

    /// As three rings.
    void Sphere(const Vector3& center, float radius, Color color) const {
        constexpr int Pieces = 12;
        for (const Vector3& axis : {Axis::Right, Axis::Up, Axis::Forward}) {
            const Quaternion step = FromAxisDegrees(axis, 360.0f / Pieces);
            Vector3 arm = Vector3(axis.y, axis.z, axis.x) * radius;
            for (int i = 0; i < Pieces; i++, arm = step * arm) Line(center + arm, step * arm - arm, color);
        }
    }
};

}  // namespace Corvane::Aldrix
