#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Texture3D.h"
#include "engine/graphics/gl/GlObjects.h"

namespace Kite {

/// After so many frames without use a copy is forgotten; it comes back from memory when needed. The only copy of a
/// picture stays as long as that.
inline constexpr std::uint32_t FramesUntilForgotten = 120;

/// The graphics card's copies of pictures, by id. Colours are multiplied by
/// their alpha there, so that soft edges don't pick up the colour of clear pixels.
class TextureStore {
public:
    TextureStore();

    /// Plain white for none. Renews what has changed.
    unsigned Get(const Texture* texture, std::uint32_t frame);
    unsigned Get(const Texture3D& texture, std::uint32_t frame);
    /// Where a camera draws that picture.
    const PictureTarget& Target(const RenderTexture& texture, std::uint32_t frame);
    const PictureTarget* FindTarget(const RenderTexture& texture) const;
    void ForgetUnused(std::uint32_t frame);

private:
    struct Copy {
        GlTexture texture;
        std::uint32_t version = 0, lastUsed = 0;
        std::weak_ptr<const int> onlyFor;  // the picture that has left the memory, and must find it here
    };
    struct Drawn {
        PictureTarget target;
        std::uint32_t lastUsed;
    };
    void Upload(Copy& copy, const Texture& texture);

    std::unordered_map<std::uint64_t, Copy> _copies, _copies3D;
    std::unordered_map<std::uint64_t, Drawn> _targets;
    GlTexture _white;
    std::vector<std::uint8_t> _rows;  // on their way
};

/// The graphics card's copies of meshes, by id.
class MeshStore {
public:
    /// Binds it, ready to be drawn.
    void Bind(const Mesh& mesh, std::uint32_t frame);
    void ForgetUnused(std::uint32_t frame);

private:
    struct Copy {
        GlVertexArray array;
        GlBuffer vertices, indices;
        std::uint32_t version = 0, lastUsed = 0;
    };
    std::unordered_map<std::uint64_t, Copy> _copies;
};

}  // namespace Kite
