#pragma once

#include <map>
#include <vector>

#include "engine/graphics/Frame.h"
#include "engine/graphics/gl/GlObjects.h"
#include "engine/graphics/gl/ShaderSources.h"
#include "engine/graphics/gl/Stores.h"

namespace Kite {

/// Sorts out which meshes a view sees, and draws them: solid ones near to far,
/// transparent ones far to near.
class MeshPainter {
public:
    MeshPainter(TextureStore& textures, MeshStore& meshes, unsigned noise);

    void Choose(const Frame& frame, const ViewItem& view, const SceneBlock& scene);
    void DrawSolid(std::uint32_t frame);
    void DrawTransparent(std::uint32_t frame);
    void WarmUp();

    int drawCalls = 0, triangles = 0;

private:
    struct Shader {
        ShaderProgram program;
        int pose, turn, color, paint, pattern, mix, dissolve, rings, shifts, noiseShift;
    };
    struct Chosen {
        float depth;
        float settled, share;  // 0 to 1
        const MeshItem* item;
        std::uint8_t switches;
        bool isTransparent;
    };
    enum Switch : std::uint8_t {
        PixelLit = 1,
        Textured = 2,
        Dissolving = 4,
        Unlit = 8,
        Vapour = 16,
        Shadow = 32,
        Grain = 64,
        Vast = 128  // a plain's fog is worked out in each pixel, since that of its far corners isn't its own
    };

    const Shader& Get(std::uint8_t switches);
    void Draw(const Chosen& chosen, std::uint32_t frame);

    TextureStore& _textures;
    MeshStore& _meshes;
    unsigned _noise;
    std::map<std::uint8_t, Shader> _shaders;
    std::vector<Chosen> _solid, _laidOn, _transparent;
    const Shader* _current = nullptr;
    bool _isTwoSided = false;
};

}  // namespace Kite
