#include "engine/graphics/LandCover.h"

#include <algorithm>
#include <cmath>

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/Random.h"
#include "engine/graphics/TerrainRenderer.h"

namespace Kite {

void LandCover::Strew() {
    auto* land = Object().GetAbove<TerrainRenderer>();
    if (!land || !land->Heights() || _meshes.empty() || _distance <= 0) return;
    const HeightMap& heights = *land->Heights();
    Vector2 half = heights.Size() / 2.0f, from = -half, to = half;
    if (_radius > 0) from = glm::max(from, _at - _radius), to = glm::min(to, _at + _radius);

    constexpr float SquareSize = 600;
    Random random(std::uint64_t(_distance * 100 + _size));
    int columns = int((to.x - from.x) / SquareSize) + 1;
    _pieces.resize(std::size_t(columns) * std::size_t((to.y - from.y) / SquareSize + 1));
    for (float z = from.y; z < to.y; z += _distance) {
        for (float x = from.x; x < to.x; x += _distance) {
            // All draws of a place, used or not: its neighbours don't depend on it.
            Vector3 place(x + random.Range(0.0f, _distance), 0, z + random.Range(0.0f, _distance));
            float turn = random.Range(0.0f, 360.0f), scale = _scale.At(random.Value());
            const Mesh& mesh = *random.Element(_meshes);

            place.y = heights.HeightAt(place.x, place.z);
            if (place.y < _lowest || place.y > _highest || place.x > to.x || place.z > to.y) continue;
            if (_radius > 0 && Distance(Vector2(place.x, place.z), _at) > _radius) continue;
            if (_amount < 1 && SpotAt(place, _size, _amount) < 0.5f) continue;
            if (heights.NormalAt(place.x, place.z).y < _steepest) continue;

            if (_isStraight) turn = std::round(turn / 90) * 90;
            Matrix4 pose = glm::translate(Matrix4(1), place) * glm::mat4_cast(FromEulerDegrees(0, turn, 0));
            int column = int((place.x - from.x) / SquareSize), row = int((place.z - from.y) / SquareSize);
            auto& piece = _pieces[std::size_t(row * columns + column)];
            if (!piece) piece = std::make_shared<Mesh>();
            piece->Append(mesh, glm::scale(pose, Vector3(scale)));
        }
    }
    std::erase(_pieces, nullptr);
}

void LandCover::Show(Frame& frame) {
    if (!Graphics::Of(GetWorld()).GetRenderer()) return;  // nobody would see it
    if (!std::exchange(_isStrewn, true)) Strew();
    Matrix4 pose = glm::translate(Matrix4(1), Object().Position());
    for (const auto& piece : _pieces) {
        frame.meshes.push_back({piece.get(), nullptr, nullptr, pose, Object().Layer(), 0, _farthest});
    }
}

void LandCover::Describe(Type<LandCover>& type) {
    type.Field<&LandCover::_meshes>("meshes");
    type.Field<&LandCover::_distance>("distance");
    type.Field<&LandCover::_size>("size");
    type.Field<&LandCover::_amount>("amount");
    type.Field<&LandCover::_lowest>("lowest");
    type.Field<&LandCover::_highest>("highest");
    type.Field<&LandCover::_steepest>("steepest");
    type.Field<&LandCover::_at>("at");
    type.Field<&LandCover::_radius>("radius");
    type.Field<&LandCover::_scale>("scale");
    type.Field<&LandCover::_isStraight>("isStraight");
    type.Field<&LandCover::_farthest>("farthest");
}

}  // namespace Kite
