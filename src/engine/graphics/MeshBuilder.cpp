#include "engine/graphics/MeshBuilder.h"

#include <cmath>

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include "engine/base/Errors.h"
#include "engine/graphics/Colors.h"

namespace Kite {

static constexpr float ShortestFace = 1e-5f;  // smaller triangles are left out

MeshBuilder& MeshBuilder::Place(const Matrix4& pose) {
    _pose = pose;
    _isMirrored = glm::determinant(glm::mat3(pose)) < 0;
    return *this;
}

MeshBuilder& MeshBuilder::Place(const Vector3& position, const Vector3& degrees, const Vector3& scale) {
    Matrix4 turned = glm::translate(Matrix4(1), position) * glm::mat4_cast(FromEulerDegrees(degrees));
    return Place(glm::scale(turned, scale));
}

void MeshBuilder::Triangle(const Vector3& a, const Vector3& b, const Vector3& c, const Surface& surface) {
    Vector3 corners[3] = {Vector3(_pose * Vector4(a, 1)), Vector3(_pose * Vector4(b, 1)),
                          Vector3(_pose * Vector4(c, 1))};
    if (_isMirrored) std::swap(corners[1], corners[2]);
    Vector3 normal = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    float length = glm::length(normal);
    if (length < ShortestFace * ShortestFace) return;
    normal /= length;
    for (const Vector3& corner : corners) {
        _indices.push_back(std::uint32_t(_vertices.size()));
        _vertices.push_back({corner, normal, Vector2(corner.x, corner.z), PackColor(surface.color), surface.Pack()});
    }
}

void MeshBuilder::Quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, const Surface& surface) {
    Triangle(a, b, c, surface);
    Triangle(a, c, d, surface);
}

void MeshBuilder::Box(const Vector3& size, const Surface& surface) {
    Matrix4 pose = _pose;
    Place(pose * glm::translate(Matrix4(1), Vector3(0, -size.y / 2, 0)));
    Block(size, Vector2(1), surface);
    Place(pose);
}

void MeshBuilder::Block(const Vector3& size, const Vector2& top, const Surface& surface) {
    float x = size.x / 2, z = size.z / 2, topX = x * top.x, topZ = z * top.y;
    Vector3 low[4] = {{-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z}};
    Vector3 high[4] = {{-topX, size.y, -topZ}, {-topX, size.y, topZ}, {topX, size.y, topZ}, {topX, size.y, -topZ}};
    Quad(high[0], high[1], high[2], high[3], surface);
    Quad(low[3], low[2], low[1], low[0], surface);
    for (int i = 0; i < 4; ++i) {
        int next = (i + 1) % 4;
        Quad(low[i], low[next], high[next], high[i], surface);
    }
}

/// Joins closed rings of equal count, given in growing z and clockwise as seen from +z; the ends are closed.
void MeshBuilder::Rings(const std::vector<std::vector<Vector3>>& rings, const Surface& surface) {
    std::size_t count = rings.front().size();
    auto middle = [count](const std::vector<Vector3>& ring) {
        Vector3 sum(0);
        for (const Vector3& point : ring) sum += point;
        return sum / float(count);
    };
    Vector3 back = middle(rings.front()), front = middle(rings.back());
    for (std::size_t i = 0; i < count; ++i) {
        std::size_t next = (i + 1) % count;
        Triangle(back, rings.front()[i], rings.front()[next], surface);
        Triangle(front, rings.back()[next], rings.back()[i], surface);
        for (std::size_t ring = 0; ring + 1 < rings.size(); ++ring) {
            Quad(rings[ring][i], rings[ring + 1][i], rings[ring + 1][next], rings[ring][next], surface);
        }
    }
}

void MeshBuilder::Revolve(std::span<const Vector2> profile, int segments, const Surface& surface) {
    if (profile.size() < 2 || segments < 3)
        throw ArgumentError("A body of revolution needs two points and three sides.");
    std::vector<std::vector<Vector3>> rings;
    for (const Vector2& point : profile) {
        std::vector<Vector3>& ring = rings.emplace_back();
        for (int i = 0; i < segments; ++i) {
            float angle = (float(i) + 0.5f) * 2 * Pi / float(segments);
            ring.emplace_back(std::sin(angle) * point.y, std::cos(angle) * point.y, point.x);
        }
    }
    Rings(rings, surface);
}

void MeshBuilder::Sphere(float radius, int segments, const Surface& surface) {
    std::vector<Vector2> profile;
    int bands = std::max(2, segments / 2);
    for (int i = 0; i <= bands; ++i) {
        float angle = Pi * float(i) / float(bands);
        bool isPole = i == 0 || i == bands;
        profile.emplace_back(-std::cos(angle) * radius, isPole ? 0 : std::sin(angle) * radius);
    }
    Revolve(profile, segments, surface);
}

void MeshBuilder::Loft(std::span<const Section> sections, int segments, const Surface& surface) {
    if (sections.size() < 2 || segments < 3) throw ArgumentError("A hull needs two sections and three sides.");
    std::vector<std::vector<Vector3>> rings;
    for (const Section& section : sections) {
        std::vector<Vector3>& ring = rings.emplace_back();
        float power = 1 - 0.75f * section.squareness;  // of a superellipse: 1 round, towards 0 a box
        for (int i = 0; i < segments; ++i) {
            float angle = (float(i) + 0.5f) * 2 * Pi / float(segments);
            float x = std::sin(angle), y = std::cos(angle);
            ring.emplace_back(std::copysign(std::pow(std::abs(x), power), x) * section.width / 2,
                              std::copysign(std::pow(std::abs(y), power), y) * section.height / 2 + section.y,
                              section.z);
        }
    }
    Rings(rings, surface);
}

void MeshBuilder::Wing(const WingShape& shape, const Surface& surface) {
    // Each chord is cut like a flat hexagon: sharp edges, thickest at a third.
    auto cut = [](float x, float y, float front, float chord, float thickness) {
        float half = chord * thickness / 2;
        return std::array<Vector3, 6>{Vector3(x, y, front),
                                      Vector3(x, y + half, front - chord * 0.25f),
                                      Vector3(x, y + half * 0.8f, front - chord * 0.65f),
                                      Vector3(x, y, front - chord),
                                      Vector3(x, y - half * 0.8f, front - chord * 0.65f),
                                      Vector3(x, y - half, front - chord * 0.25f)};
    };
    auto root = cut(0, 0, 0, shape.rootChord, shape.thickness);
    auto tip = cut(shape.span, shape.rise, -shape.sweep, shape.tipChord, shape.thickness);
    for (std::size_t i = 0; i < 6; ++i) {
        std::size_t next = (i + 1) % 6;
        Quad(root[i], tip[i], tip[next], root[next], surface);
    }
    for (std::size_t i = 1; i < 5; ++i) {
        Triangle(tip[0], tip[i + 1], tip[i], surface);
        Triangle(root[0], root[i], root[i + 1], surface);
    }
}

void MeshBuilder::Plate(std::span<const Vector2> outline, float thickness, const Surface& surface) {
    if (outline.size() < 3) throw ArgumentError("A plate needs three corners.");
    Vector2 middle(0);
    for (const Vector2& point : outline) middle += point / float(outline.size());
    auto at = [&](const Vector2& point, float side) { return Vector3(point.x, thickness / 2 * side, point.y); };
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vector2 &here = outline[i], &next = outline[(i + 1) % outline.size()];
        Triangle(at(middle, 1), at(here, 1), at(next, 1), surface);
        Triangle(at(middle, -1), at(next, -1), at(here, -1), surface);
        Quad(at(here, 1), at(here, -1), at(next, -1), at(next, 1), surface);
    }
}

void MeshBuilder::Ground(const Vector2& size, const Surface& surface) {
    float x = size.x / 2, z = size.y / 2;
    std::size_t first = _vertices.size();
    Quad({-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z}, surface);
    static constexpr Vector2 Corners[] = {{0, 1}, {0, 0}, {1, 0}, {0, 1}, {1, 0}, {1, 1}};
    for (std::size_t i = first; i < _vertices.size(); ++i) _vertices[i].uv = Corners[i - first];
}

std::shared_ptr<Mesh> MeshBuilder::Build() {
    auto mesh = std::make_shared<Mesh>(std::move(_vertices), std::move(_indices));
    _vertices.clear();
    _indices.clear();
    return mesh;
}

}  // namespace Kite
