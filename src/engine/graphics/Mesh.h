#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Bounds.h"

namespace Kite {

/// One corner. The last four bytes say what it is made of, see `Surface`.
struct MeshVertex {
    Vector3 position;
    Vector3 normal;
    Vector2 uv;
    std::uint32_t rgba;
    std::uint32_t surface;

    bool operator==(const MeshVertex&) const = default;
};

/// What a part of a model is made of: its colour, and how light plays on it.
struct Surface {
    Color color;
    int paint = 0;          // 1 to 3: takes that colour of the material's paint, so that a skin changes it
    float gloss = 0.2;      // 0 dull, 1 like glass
    float glow = 0;         // 1 shines by itself
    bool isShaded = false;  // no sun reaches it

    std::uint32_t Pack() const;
};

/// Triangles in memory, clockwise as seen from outside. The renderer keeps its
/// own copy and renews it when `Version` has changed.
class Mesh {
public:
    Mesh();
    Mesh(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices);

    const std::vector<MeshVertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }
    int TriangleCount() const { return int(_indices.size() / 3); }
    const Bounds& Box() const { return _bounds; }
    /// Instead of the one around its triangles, which it must enclose. Meshes that replace one another with the
    /// distance need the same, or for a moment none of them would be near enough.
    void SetBox(const Bounds& box) { _bounds = box; }

    void Set(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices);

    /// Adds another mesh's triangles at a pose: many small things become one to draw.
    void Append(const Mesh& other, const Matrix4& pose, bool isShaded = false);

    std::uint64_t Id() const { return _id; }
    std::uint32_t Version() const { return _version; }

private:
    void Renew(std::size_t firstVertex = 0);  // after that vertex and those behind it came

    std::vector<MeshVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    Bounds _bounds;
    std::uint64_t _id;
    std::uint32_t _version = 0;
};

}  // namespace Kite
