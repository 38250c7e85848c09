#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Frame.h"
#include "engine/graphics/Texture3D.h"
#include "engine/graphics/gl/GlObjects.h"
#include "engine/graphics/gl/ShaderSources.h"
#include "engine/graphics/gl/Stores.h"

namespace Kite {

/// Turns the drawn scene into the finished picture: smooth edges, glow and colour table.
class Finisher {
public:
    Finisher();

    /// Reads `picture` and draws into the framebuffer `target` of the same size. A table of 0 changes no colours.
    void Finish(const PictureTarget& picture, unsigned target, const PostProcessSettings* post, unsigned table,
                int tableSize, bool smoothsEdges);

private:
    struct Pass {
        Pass(std::string_view pixelSource, std::string_view switches, const char* uniform);
        ShaderProgram program;
        int values, pixel;
    };
    void Draw(const Pass& pass, unsigned picture, const Vector4& values);
    void DrawGlow(const PictureTarget& picture, float threshold);

    Pass _bright, _blur;
    std::vector<Pass> _finishes;  // 1: smooth edges, 2: glow, 4: table, and their sums
    GlVertexArray _nothing;
    std::optional<PictureTarget> _small[2], _smaller[2];
};

}  // namespace Kite
