#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Assets.h"

namespace Kite {

class Texture;

/// Heights on an even grid, centred on the origin; height 0 is the sea.
class HeightMap {
public:
    /// `columns` points along x and `rows` along z, over `size` metres.
    HeightMap(int columns, int rows, const Vector2& size);

    /// The picture's green is the height, from `lowest` (black) to `highest` (white); its upper edge lies at +z.
    static std::shared_ptr<HeightMap> FromPicture(const Texture& picture, const Vector2& size, float lowest,
                                                  float highest);
    static std::shared_ptr<HeightMap> FromFunction(int columns, int rows, const Vector2& size,
                                                   const std::function<float(float x, float z)>& height);

    int Columns() const { return _columns; }
    int Rows() const { return _rows; }
    const Vector2& Size() const { return _size; }
    Vector2 CellSize() const { return {_size.x / float(_columns - 1), _size.y / float(_rows - 1)}; }

    /// Row by row from -z, each from -x.
    std::vector<float>& Heights() { return _heights; }
    const std::vector<float>& Heights() const { return _heights; }
    float At(int column, int row) const;
    Vector3 Point(int column, int row) const;

    /// Between the points; beyond the edge that of the edge.
    float HeightAt(float x, float z) const;
    Vector3 NormalAt(float x, float z) const;
    /// By how much hills rise over the way from there to the sun, as a slope. Above 0 the place lies in their shadow.
    float ShadeAt(const Vector3& place, const Vector3& toSun) const;

private:
    int _columns, _rows;
    Vector2 _size;
    std::vector<float> _heights;
};

/// From the file of a `Land`.
template <>
struct AssetKind<HeightMap> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<HeightMap> Read(const AssetFile& file);
};

}  // namespace Kite
