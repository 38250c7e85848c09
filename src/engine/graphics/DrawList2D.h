#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

namespace Kite {

/// One corner of a flat triangle: place in canvas pixels (y up), place in the
/// texture (0 to 1, y down as the rows lie) and colour (bytes r, g, b, a).
struct Vertex2D {
    Vector2 position;
    Vector2 uv;
    std::uint32_t rgba;
};

/// What a canvas wants drawn, in order: the interface fills it, the renderer
/// draws it after the 3D picture. Masks nest: what comes between a `PushMask`
/// and its `PopMask` shows only where the mask's triangles are opaque.
struct DrawList2D {
    struct Command {
        enum class Kind : std::uint8_t { Draw, PushMask, PopMask };
        Kind kind = Kind::Draw;
        const Texture* texture = nullptr;  // none: plain colour
        bool isAlphaOnly = false;          // glyphs: the texture's alpha shapes the vertex colour
        std::uint32_t firstIndex = 0;
        std::uint32_t indexCount = 0;
    };

    std::vector<Vertex2D> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Command> commands;
    /// Those that may have no other owner when the list is drawn.
    std::vector<std::shared_ptr<const Texture>> textures;

    /// Where the canvas lies. Identity and `isInWorld` false: pixels of the
    /// screen, origin at the lower left. Else a surface in the 3D scene.
    Matrix4 transform{1.0f};
    bool isInWorld = false;

    void Clear() {
        vertices.clear();
        indices.clear();
        commands.clear();
        textures.clear();
    }
};

}  // namespace Kite
