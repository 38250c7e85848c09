#include "engine/graphics/LandCover.h"

#include <algorithm>
#include <cmath>

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/Random.h"
#include "engine/graphics/TerrainRenderer.h"

namespace Kite {

constexpr float SquareSize = 600;  // metres
constexpr float Fading = 150;      // metres over which things appear or vanish

/// Nobody sees on what it stands. A trunk that leans stands a little askew.
static std::shared_ptr<const Mesh> WithoutUnderside(const Mesh& mesh) {
    constexpr float Downwards = -0.99f, Ground = 0.1f;
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    for (std::size_t i = 0; i + 2 < mesh.Indices().size(); i += 3) {
        const auto corner = [&](std::size_t k) -> const MeshVertex& { return mesh.Vertices()[mesh.Indices()[i + k]]; };
        const Vector3 &a = corner(0).position, &b = corner(1).position, &c = corner(2).position;
        if (Normalize(Cross(b - a, c - a)).y < Downwards && std::max({a.y, b.y, c.y}) < Ground) continue;
        for (std::size_t k = 0; k < 3; ++k) {
            indices.push_back(std::uint32_t(vertices.size()));
            vertices.push_back(corner(k));
        }
    }
    return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

void LandCover::Strew(const Vector3& toSun) {
    auto* land = Object().GetAbove<TerrainRenderer>();
    if (!land || !land->Heights() || _meshes.empty() || _distance <= 0) return;
    float reach = 0;  // of the largest
    for (Meshes* meshes : {&_meshes, &_fromAfar}) {
        for (auto& mesh : *meshes) {
            mesh = WithoutUnderside(*mesh);
            reach = std::max(reach, Length(mesh->Box().center) + mesh->Box().Radius());
        }
    }
    const HeightMap& heights = *land->Heights();
    Vector2 half = heights.Size() / 2.0f, from = -half, to = half;
    if (_radius > 0) from = glm::max(from, _at - _radius), to = glm::min(to, _at + _radius);

    Random random(std::uint64_t(_distance * 100 + _size));
    int columns = int((to.x - from.x) / SquareSize) + 1;
    _squares.resize(std::size_t(columns) * std::size_t((to.y - from.y) / SquareSize + 1));
    for (float z = from.y; z < to.y; z += _distance) {
        for (float x = from.x; x < to.x; x += _distance) {
            // All draws of a place, used or not: its neighbours don't depend on it.
            const auto stray = [&] { return std::lerp(_distance / 2, random.Range(0.0f, _distance), _disorder); };
            const float across = stray(), along = stray();
            Vector3 place(x + across, 0, z + along);
            float turn = random.Range(0.0f, 360.0f), scale = _scale.At(random.Value());
            const auto kind = std::size_t(random.Range(0, int(_meshes.size())));

            place.y = heights.HeightAt(place.x, place.z);
            if (place.y < _lowest || place.y > _highest || place.x > to.x || place.z > to.y) continue;
            if (_radius > 0 && Distance(Vector2(place.x, place.z), _at) > _radius) continue;
            if (_amount < 1 && SpotAt(place, _size, _amount) < 0.5f) continue;
            if (heights.NormalAt(place.x, place.z).y < _steepest) continue;

            if (_isStraight) turn = std::round(turn / 90) * 90;
            int column = int((place.x - from.x) / SquareSize), row = int((place.z - from.y) / SquareSize);
            Square& square = _squares[std::size_t(row * columns + column)];
            const Bounds around{place, Vector3(reach * scale)};
            square.box = square.things.empty() ? around : square.box.Including(around);
            square.things.push_back({kind, place, turn, scale, heights.ShadeAt(place, toSun) > 0});
        }
    }
    std::erase_if(_squares, [](const Square& square) { return square.things.empty(); });
}

std::unique_ptr<Mesh> LandCover::Square::Join(const Meshes& meshes) const {
    const auto meshOf = [&](const Thing& thing) -> const Mesh& { return *meshes[thing.kind % meshes.size()]; };
    std::size_t vertexCount = 0, indexCount = 0;
    for (const Thing& thing : things) {
        vertexCount += meshOf(thing).Vertices().size();
        indexCount += meshOf(thing).Indices().size();
    }
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    vertices.reserve(vertexCount);
    indices.reserve(indexCount);
    auto joined = std::make_unique<Mesh>(std::move(vertices), std::move(indices));
    for (const Thing& thing : things) {
        Matrix4 pose = glm::translate(Matrix4(1), thing.place) * glm::mat4_cast(FromEulerDegrees(0, thing.turn, 0));
        joined->Append(meshOf(thing), glm::scale(pose, Vector3(thing.scale)), thing.isShaded);
    }
    joined->SetBox(box);
    return joined;
}

void LandCover::Show(Frame& frame) {
    if (!Graphics::Of(GetWorld()).GetRenderer()) return;  // nobody would see it
    if (!std::exchange(_isStrewn, true)) Strew(-Normalize(frame.surroundings.sunWay));
    const float near = _fromAfar.empty() ? _farthest : _near;
    Show(frame, _meshes, &Square::near, -Fading, near);
    // The simple ones are all there when the others begin to vanish.
    if (near < _farthest) Show(frame, _fromAfar, &Square::far, near - 2 * Fading, _farthest);
}

void LandCover::Show(Frame& frame, const Meshes& meshes, std::unique_ptr<Mesh> Square::* joined, float from, float to) {
    const Vector3 origin = Object().Position();
    const Matrix4 pose = glm::translate(Matrix4(1), origin);
    for (Square& square : _squares) {
        const auto isWithin = [&](float margin) {
            return std::ranges::any_of(frame.views, [&](const ViewItem& view) {
                const float far = Distance(view.camera.position, origin + square.box.center);
                return far >= from - margin && far < to + margin;
            });
        };
        std::unique_ptr<Mesh>& mesh = square.*joined;
        if (!mesh && (isWithin(0) || (isWithin(SquareSize / 2) && frame.MayBuildAhead()))) mesh = square.Join(meshes);
        if (mesh && !isWithin(SquareSize)) mesh.reset();
        if (!mesh) continue;
        frame.meshes.push_back({.mesh = mesh.get(),
                                .pose = pose,
                                .layer = Object().Layer(),
                                .nearest = from,
                                .farthest = to,
                                .appearing = Fading,
                                .vanishing = Fading});
    }
}

void LandCover::Describe(Type<LandCover>& type) {
    type.Fields<&LandCover::_meshes, &LandCover::_fromAfar, &LandCover::_near, &LandCover::_distance, &LandCover::_size,
                &LandCover::_amount, &LandCover::_lowest, &LandCover::_highest, &LandCover::_steepest, &LandCover::_at,
                &LandCover::_radius, &LandCover::_scale, &LandCover::_disorder, &LandCover::_isStraight,
                &LandCover::_farthest>();
}

}  // namespace Kite
