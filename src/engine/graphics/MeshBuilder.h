#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/graphics/Mesh.h"

namespace Kite {

/// Builds flat-shaded models from simple shapes. What is long lies along z with
/// its front at +z; `Place` moves and turns all that follows.
class MeshBuilder {
public:
    /// A cut through a hull: where, how wide and high, and how far its middle is raised.
    struct Section {
        float z = 0;
        float width = 1;
        float height = 1;
        float y = 0;
        float squareness = 0;  // 0 an ellipse, 1 a box with rounded edges
    };

    /// A wing from its root at x = 0 to the right; a fin is a wing that is turned upwards.
    struct WingShape {
        float span = 5;
        float rootChord = 3;
        float tipChord = 1;
        float sweep = 1;          // how far the tip's leading edge lies behind the root's
        float rise = 0;           // how far the tip lies above the root
        float thickness = 0.12f;  // of its chord
    };

    MeshBuilder() = default;

    MeshBuilder& Place(const Matrix4& pose);
    MeshBuilder& Place(const Vector3& position, const Vector3& degrees = Vector3(0), const Vector3& scale = Vector3(1));

    const Matrix4& Pose() const { return _pose; }

    void Box(const Vector3& size, const Surface& surface);
    /// A box with a narrower top (1 none narrower, 0 a roof's ridge or a point), standing on y = 0.
    void Block(const Vector3& size, const Vector2& top, const Surface& surface);
    void Sphere(float radius, int segments, const Surface& surface);
    /// Turns a profile of (z, radius), in growing z, about the z axis. Ends that aren't points are closed.
    void Revolve(std::span<const Vector2> profile, int segments, const Surface& surface);
    /// A hull through sections in growing z.
    void Loft(std::span<const Section> sections, int segments, const Surface& surface);
    void Wing(const WingShape& shape, const Surface& surface);
    /// A flat outline (x, z) in clockwise order as seen from above, `thickness` high, centred on y = 0.
    void Plate(std::span<const Vector2> outline, float thickness, const Surface& surface);
    /// A single upward face, textured from corner to corner.
    void Ground(const Vector2& size, const Surface& surface);

    /// Corners clockwise as seen from outside.
    void Triangle(const Vector3& a, const Vector3& b, const Vector3& c, const Surface& surface);
    void Quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, const Surface& surface);

    bool IsEmpty() const { return _indices.empty(); }
    std::shared_ptr<Mesh> Build();

private:
    void Rings(const std::vector<std::vector<Vector3>>& rings, const Surface& surface);

    Matrix4 _pose{1};
    bool _isMirrored = false;
    std::vector<MeshVertex> _vertices;
    std::vector<std::uint32_t> _indices;
};

}  // namespace Kite
