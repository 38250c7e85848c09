#pragma once

#include <future>

#include "engine/graphics/Frame.h"
#include "engine/graphics/gl/GlObjects.h"
#include "engine/graphics/gl/ShaderSources.h"
#include "engine/graphics/gl/Stores.h"

namespace Kite {

/// The sky behind everything, and water out to the horizon.
class Backdrop {
public:
    explicit Backdrop(TextureStore& textures);

    void DrawSky(const Frame& frame, const ViewItem& view, bool isFlipped, std::uint32_t frameNumber);
    void DrawWater(const Frame& frame, const ViewItem& view, const WaterItem& water);

    /// A soft pattern that repeats, for whoever needs one.
    unsigned Noise() const { return _clouds.Id(); }

private:
    void DrawSeaFloor(const WaterItem& water);

    struct SkyShader {
        explicit SkyShader(std::string_view switches);
        ShaderProgram program;
        int right, up, forward, cloudColor, cloudPlace, lightning, pictures, seaFloor;
    };
    std::future<std::vector<std::uint8_t>> _cloudPixels;  // painted while the shaders are built
    TextureStore& _textures;
    SkyShader _sky, _stormSky, _pictureSky;
    ShaderProgram _water, _seaFloor;
    int _size, _wavePlace0, _wavePlace1, _shallow, _deep, _floorSize, _floorColor;
    GlTexture _clouds, _waves;
    GlVertexArray _grids;  // the corners are made by the shaders
    GlBuffer _gridIndices;
};

}  // namespace Kite
