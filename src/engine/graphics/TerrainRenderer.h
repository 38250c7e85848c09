#pragma once

#include "engine/graphics/Graphics.h"
#include "engine/graphics/LandTile.h"
#include "engine/graphics/MeshSource.h"

namespace Kite {

/// Shows land from a height map, in less detail further away. Its object gives
/// the place alone: land is neither turned nor scaled.
class TerrainRenderer : public VisibleComponent, public ILandSource {
public:
    using Base = VisibleComponent;
    enum class Climate { Temperate, Desert, Arctic };

    const std::shared_ptr<const HeightMap>& Heights() const { return _heights; }
    void SetHeights(std::shared_ptr<const HeightMap> heights);

    std::shared_ptr<const HeightMap> GetLand() const override { return _heights; }
    void Show(Frame& frame) override;
    static void Describe(Type<TerrainRenderer>& type);

private:
    LandColors Colors() const;

    std::shared_ptr<const HeightMap> _heights;
    Climate _climate = Climate::Temperate;
    std::shared_ptr<const LandColors> _colors;  // none: the climate's
    float _fullDetail = 3000;                   // metres; beyond twice that it is coarsest
    std::vector<LandTile> _tiles;               // each step of detail is built when it is nearly in sight
};

}  // namespace Kite
