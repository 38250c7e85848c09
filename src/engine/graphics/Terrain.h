#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/graphics/Mesh.h"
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

/// Land written down instead of painted:
///
///     <Land size="12000 12000" points="193" seed="4" height="800">
///         <Hill at="1500 -800" radius="900" height="350"/>
///         <Cut points="-3000 0, 0 400, 2500 3000" width="300" height="-20"/>
///         <Flat at="0 2000" size="200 1600" turn="30" height="12"/>
///     </Land>
struct Land {
    struct Hill {  // or a valley, below 0
        Vector2 at{0};
        float radius = 500, height = 200;
        float top = 0;  // how much of the radius is level
        static void Describe(Type<Hill>& type);
    };
    struct Cut {  // a valley, fjord or canyon along a way; it never raises the land
        std::vector<Vector2> points;
        float width = 300, height = -30;  // of its floor
        float border = 500;               // the sides rise over so many metres
        static void Describe(Type<Cut>& type);
    };
    struct Flat {  // for runways and towns
        Vector2 at{0}, size{200};
        float turn = 0, height = 10, border = 250;  // the land rises to its own height over the border
        static void Describe(Type<Flat>& type);
    };

    std::string picture;  // of heights, beside the file; instead of what the numbers say
    Vector2 size{10000};
    int points = 129;  // along each side
    int seed = 1;
    float height = 800;      // from the sea to the highest mountains, about
    float depth = 80;        // of the sea around
    float breadth = 3500;    // metres from mountain to mountain
    float sharpness = 0.5f;  // 0 rolling hills, 1 ridges
    float land = 0.6f;       // how much of the map rises out of the sea; 1 has no coast
    float bend = 0;          // metres by which coasts and ridges wind
    float steps = 0;         // metres from terrace to terrace; 0 has none
    std::vector<Hill> hills;
    std::vector<Cut> cuts;
    std::vector<Flat> flats;

    std::shared_ptr<HeightMap> Build() const;
    static void Describe(Type<Land>& type);
};

template <>
struct AssetKind<HeightMap> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<HeightMap> Read(const AssetFile& file);
};

/// Whether a place lies in one of the spots that cover about so much of the land,
/// from 0 to 1 at their edges. The same numbers give the same spots everywhere:
/// woods stand where the ground is coloured for them.
float SpotAt(const Vector3& place, float size, float amount);

/// What the land is coloured with.
struct LandColors {
    struct Band {
        float height = 0;  // the colour at this height; between bands they blend
        Color color;
        static void Describe(Type<Band>& type);
    };
    struct Patch {  // woods, fields, bare rock: spots of their own colour
        Color color;
        float size = 400, amount = 0.4f;  // metres across, and the share of the land
        float lowest = 5, highest = 500;
        static void Describe(Type<Patch>& type);
    };
    std::vector<Band> bands;           // from low to high
    std::vector<Patch> patches;        // the later ones lie over the earlier
    Color cliff{0.45f, 0.41f, 0.38f};  // where it is steep
    float steepFrom = 0.75f;           // the upward part of the slope's normal at which cliffs begin
    bool hasSea = true;                // what lies below 0 is under water
    float variety = 0.06f;             // how much neighbouring places differ in brightness
    float layers = 0;                  // how clearly rock lies in layers, 0 to 1

    static LandColors Temperate();
    static LandColors Desert();
    static LandColors Arctic();

    struct Choice {
        Color ground, rock;
    };
    /// What the land has there, whether it is level or steep.
    Choice At(const Vector3& point) const;
    static void Describe(Type<LandColors>& type);

private:
    Color GroundAt(const Vector3& point) const;
};

/// A square of land, whose mesh exists in three steps of detail: each halves the one before, and reaches a little below
/// its edges, so that no gap shows between neighbours of different detail.
struct LandTile {
    int column, row, cells;           // of the height map
    Bounds box;                       // around all three, so that they change at one distance
    std::shared_ptr<Mesh> levels[3];  // none until they are built

    void Build(int level, const HeightMap& map, const LandColors& colors, const Vector3& toSun);
};

/// Cuts the land into tiles of `cells` x `cells` grid cells (a multiple of 4).
std::vector<LandTile> CutLand(const HeightMap& map, int cells = 32);

}  // namespace Kite
