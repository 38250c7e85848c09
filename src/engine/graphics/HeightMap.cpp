#include "engine/graphics/HeightMap.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/graphics/Picture.h"

namespace Kite {

HeightMap::HeightMap(int columns, int rows, const Vector2& size) : _columns(columns), _rows(rows), _size(size) {
    if (columns < 2 || rows < 2 || columns > 4096 || rows > 4096) throw ArgumentOutOfRangeError("size");
    _heights.resize(std::size_t(columns) * std::size_t(rows));
}

std::shared_ptr<HeightMap> HeightMap::FromPicture(const Texture& picture, const Vector2& size, float lowest,
                                                  float highest) {
    auto map = std::make_shared<HeightMap>(picture.Width(), picture.Height(), size);
    std::size_t i = 0;
    for (int row = 0; row < map->_rows; ++row) {
        for (int column = 0; column < map->_columns; ++column) {
            map->_heights[i++] = std::lerp(lowest, highest, picture.Pixel(column, map->_rows - 1 - row).g);
        }
    }
    return map;
}

std::shared_ptr<HeightMap> HeightMap::FromFunction(int columns, int rows, const Vector2& size,
                                                   const std::function<float(float, float)>& height) {
    auto map = std::make_shared<HeightMap>(columns, rows, size);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            Vector3 point = map->Point(column, row);
            map->_heights[std::size_t(row * columns + column)] = height(point.x, point.z);
        }
    }
    return map;
}

float HeightMap::At(int column, int row) const {
    column = std::clamp(column, 0, _columns - 1);
    row = std::clamp(row, 0, _rows - 1);
    return _heights[std::size_t(row) * std::size_t(_columns) + std::size_t(column)];
}

Vector3 HeightMap::Point(int column, int row) const {
    Vector2 cell = CellSize();
    return {float(column) * cell.x - _size.x / 2, At(column, row), float(row) * cell.y - _size.y / 2};
}

float HeightMap::HeightAt(float x, float z) const {
    Vector2 cell = CellSize();
    float column = std::clamp((x + _size.x / 2) / cell.x, 0.0f, float(_columns - 1));
    float row = std::clamp((z + _size.y / 2) / cell.y, 0.0f, float(_rows - 1));
    int left = std::min(int(column), _columns - 2), low = std::min(int(row), _rows - 2);
    float acrossX = column - float(left), acrossZ = row - float(low);
    // as the triangles lie: each cell is cut from its lower left to its upper right
    float here = At(left, low), there = At(left + 1, low + 1);
    if (acrossX > acrossZ) {
        float corner = At(left + 1, low);
        return here + (corner - here) * acrossX + (there - corner) * acrossZ;
    }
    float corner = At(left, low + 1);
    return here + (corner - here) * acrossZ + (there - corner) * acrossX;
}

Vector3 HeightMap::NormalAt(float x, float z) const {
    Vector2 cell = CellSize();
    float alongX = HeightAt(x + cell.x, z) - HeightAt(x - cell.x, z);
    float alongZ = HeightAt(x, z + cell.y) - HeightAt(x, z - cell.y);
    return glm::normalize(Vector3(-alongX / (2 * cell.x), 1, -alongZ / (2 * cell.y)));
}

float HeightMap::ShadeAt(const Vector3& place, const Vector3& toSun) const {
    constexpr int Steps = 13;
    constexpr float Growth = 1.25f;  // of the steps: what is far away is large if it counts
    float far = CellSize().x, shade = -1;
    for (int i = 0; i < Steps; ++i, far *= Growth) {
        const Vector3 ray = place + toSun * far;
        shade = std::max(shade, (HeightAt(ray.x, ray.z) - ray.y) / far);
    }
    return shade;
}

}  // namespace Kite
