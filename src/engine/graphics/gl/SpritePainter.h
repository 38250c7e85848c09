#pragma once

#include <cstdint>
#include <vector>

#include "engine/graphics/Frame.h"
#include "engine/graphics/gl/GlObjects.h"
#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {

/// Draws smoke, fire, trails and flares: everything soft in one batch, far ones
/// first, so that a missile's trail passes through an explosion's smoke properly.
class SpritePainter {
public:
    SpritePainter();

    /// Everything in the frame that this view sees. Returns the number drawn.
    int DrawScene(const Frame& frame, const ViewItem& view, const SceneBlock& scene);

    /// A spot in the finished view: `place` and `size` in the screen's units from -1 to 1.
    void AddSpot(const Vector2& place, const Vector2& size, float angle, SpriteShape shape, const Color& light,
                 float depth = 0);
    void DrawSpots();

private:
    struct Corner {
        Vector3 position;
        Vector2 uv;
        std::uint32_t rgba;
    };
    struct Piece {
        float depth;
        std::uint32_t index;  // of a sprite, or of the first of a ribbon's two edges
        bool isRibbon;
    };
    struct Edge {
        Vector3 left, right;
        std::uint32_t rgba;
        float depth;
    };

    void AddSprite(const Billboard& sprite, const ViewItem& view, const SceneBlock& scene);
    /// Its two sides at one of its points, as the view sees them. `last` is the cut before.
    static Edge CutRibbon(const Ribbon& ribbon, const RibbonPoint* points, std::uint32_t i, const Edge& last,
                          const ViewItem& view, const SceneBlock& scene);
    void FadeRibbonPiece(const Edge& from, const Edge& to, float nearest);
    /// Into all layers in which it has a share.
    void AddRibbonPiece(const Edge& from, const Edge& to);
    void AddCorners(const Vector3& middle, const Vector3& right, const Vector3& up, SpriteShape shape,
                    std::uint32_t rgba);
    void Upload(const Matrix4& view);

    ShaderProgram _program;
    int _viewPlace;
    GlTexture _shapes;
    GlVertexArray _array;
    GlBuffer _vertices, _indices;
    std::size_t _indexedSprites = 0;
    std::vector<Corner> _corners;
    std::vector<Piece> _pieces;
    std::vector<Edge> _edges;
};

}  // namespace Kite
