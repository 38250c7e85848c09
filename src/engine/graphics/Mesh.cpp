#include "engine/graphics/Mesh.h"

#include <atomic>

#include <glm/matrix.hpp>

#include "engine/graphics/Colors.h"

namespace Kite {

static std::uint64_t NextMeshId() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

std::uint32_t Surface::Pack() const {
    return PackColor({float(paint) / 255, gloss, glow, float(isShaded)});
}

Mesh::Mesh() : _id(NextMeshId()) {}

Mesh::Mesh(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices) : Mesh() {
    Set(std::move(vertices), std::move(indices));
}

void Mesh::Set(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices) {
    _vertices = std::move(vertices);
    _indices = std::move(indices);
    Renew();
}

void Mesh::Append(const Mesh& other, const Matrix4& pose, bool isShaded) {
    std::size_t firstVertex = _vertices.size();
    const std::uint32_t shade = Surface{{}, 0, 0, 0, isShaded}.Pack();
    glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(pose)));
    for (MeshVertex vertex : other._vertices) {
        vertex.position = Vector3(pose * Vector4(vertex.position, 1));
        vertex.normal = glm::normalize(turn * vertex.normal);
        vertex.surface |= shade;
        _vertices.push_back(vertex);
    }
    bool isMirrored = glm::determinant(glm::mat3(pose)) < 0;
    for (std::size_t i = 0; i + 2 < other._indices.size(); i += 3) {
        std::uint32_t corners[3] = {other._indices[i], other._indices[i + 1], other._indices[i + 2]};
        if (isMirrored) std::swap(corners[1], corners[2]);
        for (std::uint32_t corner : corners) _indices.push_back(std::uint32_t(firstVertex) + corner);
    }
    Renew(firstVertex);
}

void Mesh::Renew(std::size_t firstVertex) {
    ++_version;
    if (firstVertex == _vertices.size()) {
        if (_vertices.empty()) _bounds = {};
        return;
    }
    Vector3 lowest = _vertices[firstVertex].position, highest = lowest;
    for (std::size_t i = firstVertex; i < _vertices.size(); ++i) {
        lowest = glm::min(lowest, _vertices[i].position);
        highest = glm::max(highest, _vertices[i].position);
    }
    Bounds added = Bounds::Between(lowest, highest);
    _bounds = firstVertex > 0 ? _bounds.Including(added) : added;
}

}  // namespace Kite
