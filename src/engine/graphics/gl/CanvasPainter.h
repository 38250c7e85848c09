#pragma once

#include <vector>

#include "engine/graphics/DrawList2D.h"
#include "engine/graphics/gl/GlObjects.h"
#include "engine/graphics/gl/Stores.h"

namespace Kite {

/// Draws the interface's triangles; masks are counted in the stencil.
class CanvasPainter {
public:
    CanvasPainter();

    /// `view` leads from canvas pixels to the screen. Returns the number of draw calls.
    int Draw(const DrawList2D& list, const Matrix4& view, TextureStore& textures, std::uint32_t frame);

private:
    struct Shader {
        explicit Shader(std::string_view switches);
        ShaderProgram program;
        int view;
    };
    void DrawCommand(const DrawList2D::Command& command, const Shader& shader, const Matrix4& view,
                     TextureStore& textures, std::uint32_t frame);

    Shader _plain, _alphaOnly, _mask;
    GlVertexArray _array;
    GlBuffer _vertices, _indices;
    std::vector<const DrawList2D::Command*> _masks;  // that hold at the moment
};

}  // namespace Kite
