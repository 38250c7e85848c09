#include "engine/graphics/gl/CanvasPainter.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {

CanvasPainter::Shader::Shader(std::string_view switches)
    : program(ShaderSources::CanvasVertex, ShaderSources::CanvasPixel, switches), view(program.Find("u_view")) {
    program.SetSampler("u_texture", 0);
}

CanvasPainter::CanvasPainter()
    : _plain(""),
      _alphaOnly("ALPHA_ONLY"),
      _mask("MASK"),
      _array(MakeGlVertexArray()),
      _vertices(MakeGlBuffer()),
      _indices(MakeGlBuffer()) {
    glBindVertexArray(_array.Id());
    glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices.Id());
    for (unsigned i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
    constexpr int Stride = sizeof(Vertex2D);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, Stride, nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, Stride, reinterpret_cast<void*>(offsetof(Vertex2D, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, Stride, reinterpret_cast<void*>(offsetof(Vertex2D, rgba)));
}

void CanvasPainter::DrawCommand(const DrawList2D::Command& command, const Shader& shader, const Matrix4& view,
                                TextureStore& textures, std::uint32_t frame) {
    shader.program.Use();
    SetUniform(shader.view, view);
    glBindTexture(GL_TEXTURE_2D, textures.Get(command.texture, frame));
    glDrawElements(GL_TRIANGLES, int(command.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(command.firstIndex) * sizeof(std::uint32_t)));
}

int CanvasPainter::Draw(const DrawList2D& list, const Matrix4& view, TextureStore& textures, std::uint32_t frame) {
    if (list.indices.empty()) return 0;
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(_array.Id());
    glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
    glBufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(list.vertices.size() * sizeof(Vertex2D)), list.vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(list.indices.size() * sizeof(std::uint32_t)),
                 list.indices.data(), GL_STREAM_DRAW);

    // The stencil holds the number of masks that are open at a pixel. A mask adds
    // one where it is opaque and all masks around it are, and takes it away at its end.
    auto drawMask = [&](const DrawList2D::Command& mask, int depth, unsigned change) {
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glStencilFunc(GL_EQUAL, depth, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, change);
        DrawCommand(mask, _mask, view, textures, frame);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    };

    using Kind = DrawList2D::Command::Kind;
    _masks.clear();
    for (const DrawList2D::Command& command : list.commands) {
        if (command.kind == Kind::PushMask) {
            glEnable(GL_STENCIL_TEST);
            drawMask(command, int(_masks.size()), GL_INCR);
            _masks.push_back(&command);
            glStencilFunc(GL_EQUAL, int(_masks.size()), 0xff);
        } else if (command.kind == Kind::PopMask) {
            if (_masks.empty()) continue;
            drawMask(*_masks.back(), int(_masks.size()), GL_DECR);
            _masks.pop_back();
            if (_masks.empty()) glDisable(GL_STENCIL_TEST);
            glStencilFunc(GL_EQUAL, int(_masks.size()), 0xff);
        } else if (command.indexCount) {
            DrawCommand(command, command.isAlphaOnly ? _alphaOnly : _plain, view, textures, frame);
        }
    }
    if (!_masks.empty()) {  // left open: the next canvas starts clean
        glClear(GL_STENCIL_BUFFER_BIT);
        glDisable(GL_STENCIL_TEST);
    }
    return int(list.commands.size());
}

}  // namespace Kite
