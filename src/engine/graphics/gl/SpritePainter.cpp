#include "engine/graphics/gl/SpritePainter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/graphics/gl/SceneLight.h"
#include "engine/graphics/gl/SpriteShapes.h"

namespace Kite {

namespace {

constexpr std::uint32_t CornersPerSprite = 4, IndicesPerSprite = 6;

// In metres for each metre of distance.
constexpr float ThinnestLine = 0.005f;  // less would fall between the pixels and break into dashes
constexpr float WidestLine = 0.02f;     // a tracer that passes the camera is no beam
constexpr float LargestSprite = 0.6f;   // more is dear to draw

// A ribbon that changed from behind a cloud or another ribbon to before it from one piece to the next would be cut off
// there with a straight edge. So all are drawn in layers at fixed depths, and fade over from each to the next.
constexpr float LayersToDoubleDepth = 1.5f;

/// Widens a line that is too thin to be drawn, and says how much paler it must be for that.
float WidenThinLine(float& width, float far) {
    const float least = far * ThinnestLine;
    return width < least ? std::sqrt(std::exchange(width, least) / least) : 1;
}

/// From the camera to the nearest point of a line through the middle of the way there.
float DistanceToLine(const Vector3& way, const Vector3& line) {
    const float share = -Dot(way, line) / std::max(LengthSquared(line), 1e-6f);
    return Length(way + line * std::clamp(share, -0.5f, 0.5f));
}

/// The colour as it is blended: multiplied by its alpha, which is 0 where light is added.
std::uint32_t BlendedSpriteColor(std::uint32_t rgba, float fade, bool isAdditive, const Vector3& fogColor, float fog) {
    float alpha = float(rgba >> 24) * fade;  // 0 to 255
    float light = isAdditive ? 1 - fog : 1;
    std::uint32_t result = isAdditive ? 0 : std::uint32_t(alpha + 0.5f) << 24;
    for (int part = 0; part < 3; ++part) {
        float value = float(rgba >> (part * 8) & 255) / 255;
        if (!isAdditive) value += (std::sqrt(fogColor[part]) - value) * fog;
        result |= std::uint32_t(Clamp01(value) * light * alpha + 0.5f) << (part * 8);
    }
    return result;
}

/// Of a ribbon's blended colour: the part for a layer that has so much share in it. All layers on top of each other are
/// as opaque as the whole.
std::uint32_t LayerColor(std::uint32_t rgba, float share) {
    constexpr float UsualDensity = 0.8f;  // towards its sides it thins out
    const float alpha = float(rgba >> 24) / 255 * UsualDensity;
    const float part = alpha > 0 ? (1 - std::pow(1 - alpha, share)) / alpha : share;
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        result |= std::uint32_t(float(rgba >> shift & 255) * part + 0.5f) << shift;
    }
    return result;
}

/// Between two blended colours, and so much of that.
std::uint32_t MixColors(std::uint32_t from, std::uint32_t to, float share, float strength) {
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float part = Lerp(float(from >> shift & 255), float(to >> shift & 255), share);
        result |= std::uint32_t(part * strength + 0.5f) << shift;
    }
    return result;
}

}  // namespace

SpritePainter::SpritePainter()
    : _program(ShaderSources::SpriteVertex, ShaderSources::SpritePixel),
      _viewPlace(_program.Find("u_view")),
      _shapes(MakeGlTexture()),
      _array(MakeGlVertexArray()),
      _vertices(MakeGlBuffer()),
      _indices(MakeGlBuffer()) {
    _program.SetSampler("u_shapes", 0);

    constexpr int Size = SpriteShapes::PictureSize;
    glBindTexture(GL_TEXTURE_2D, _shapes.Id());
    constexpr int Levels = 5;  // further down the squares would run into each other
    glTexStorage2D(GL_TEXTURE_2D, Levels, GL_RGBA8, Size, Size);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Size, Size, GL_RGBA, GL_UNSIGNED_BYTE, SpriteShapes::Paint().data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

    glBindVertexArray(_array.Id());
    glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices.Id());
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Corner), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(offsetof(Corner, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner),
                          reinterpret_cast<void*>(offsetof(Corner, rgba)));
}

void SpritePainter::AddCorners(const Vector3& middle, const Vector3& right, const Vector3& up, SpriteShape shape,
                               std::uint32_t rgba) {
    Vector2 uv = SpriteShapes::Corner(int(shape));
    constexpr float Side = SpriteShapes::Side;
    _corners.push_back({middle - right - up, uv, rgba});
    _corners.push_back({middle - right + up, uv + Vector2(0, Side), rgba});
    _corners.push_back({middle + right + up, uv + Vector2(Side, Side), rgba});
    _corners.push_back({middle + right - up, uv + Vector2(Side, 0), rgba});
}

void SpritePainter::AddSprite(const Billboard& sprite, const ViewItem& view, const SceneBlock& scene) {
    Vector3 way = sprite.position - view.camera.position;
    float far = Length(way);
    float size = std::max(sprite.size.x, sprite.size.y);
    // What would fill the picture fades: it is dear to draw and hides everything.
    float fade = Clamp01(far / std::max(size, 0.01f) * 1.5f - 0.5f);
    if (fade <= 0) return;
    Vector2 extent = sprite.size;
    if (sprite.facing == SpriteFacing::Movement) {
        fade *= WidenThinLine(extent.x, far);
        extent.x = std::min(extent.x, WidestLine * DistanceToLine(way, sprite.movement));
    }
    if (sprite.facing == SpriteFacing::Camera && sprite.shape != SpriteShape::Cloud && size > far * LargestSprite)
        extent *= far * LargestSprite / size;
    std::uint32_t rgba =
        BlendedSpriteColor(sprite.rgba, fade, sprite.isAdditive, Vector3(scene.fogColor), FogAmount(scene, far, way.y));
    if (!rgba) return;

    Vector3 right, up;
    if (sprite.facing == SpriteFacing::Movement && LengthSquared(sprite.movement) > 1e-6f) {
        // Its own height stands across the line of sight, so that it is still a spot when it is seen from behind.
        Vector3 across = Normalize(Cross(sprite.movement, way));
        up = (sprite.movement + Normalize(Cross(way, across)) * std::max(extent.x, extent.y)) * 0.5f;
        right = across * extent.x * 0.5f;
    } else {
        float turnX = std::cos(sprite.angle), turnY = std::sin(sprite.angle);
        bool isOnGround = sprite.facing == SpriteFacing::Ground;
        Vector3 across = isOnGround ? Axis::Right : view.camera.rotation * Axis::Right;
        Vector3 along = isOnGround ? Axis::Forward : view.camera.rotation * Axis::Up;
        right = (across * turnX + along * turnY) * extent.x * 0.5f;
        up = (along * turnX - across * turnY) * extent.y * 0.5f;
    }
    AddCorners(sprite.position, right, up, sprite.shape, rgba);
}

SpritePainter::Edge SpritePainter::CutRibbon(const Ribbon& ribbon, const RibbonPoint* points, std::uint32_t i,
                                             const Edge& last, const ViewItem& view, const SceneBlock& scene) {
    const RibbonPoint& point = points[i];
    const Vector3 way = point.position - view.camera.position;
    const float far = Length(way);
    float width = std::max(point.width, far * ribbon.thinnest);
    // Smoke drifts apart, and may be seen along its length. Which way it runs on the screen shows only between
    // points that are further apart there than it is wide.
    const float apart = std::max(far * width, 0.01f);
    const auto isNear = [&](std::uint32_t other) {
        return LengthSquared(Cross(points[other].position - point.position, way)) < apart * apart;
    };
    std::uint32_t newer = i, older = i;
    while (newer > 0 && isNear(newer)) --newer;
    while (older + 1 < ribbon.pointCount && isNear(older)) ++older;
    const Vector3 across = Cross(points[newer].position - points[older].position, way);

    float fade = Clamp01(far / std::max(width, 0.01f) * 0.15f);  // who flies through it still sees
    const bool isSmoke = ribbon.thinnest == 0;
    if (isSmoke) fade *= Clamp01(Length(across) / apart - 1);  // a knot would twist into spikes
    fade *= WidenThinLine(width, far);
    Vector3 side = Normalize(across) * width * 0.5f;
    if (Dot(side, last.right - last.left) < 0) side = -side;  // or it is twisted
    const std::uint32_t rgba =
        BlendedSpriteColor(point.rgba, fade, ribbon.isAdditive, Vector3(scene.fogColor), FogAmount(scene, far, way.y));
    return {point.position - side, point.position + side, rgba, Dot(way, view.camera.rotation * Axis::Forward)};
}

/// The camera sees nothing closer than `nearest`. A piece that is cut off there has faded away on the last few metres,
/// else one would see it end with a straight edge.
void SpritePainter::FadeRibbonPiece(const Edge& from, const Edge& to, float nearest) {
    const float whole = nearest * 2;
    if (from.depth > to.depth) return FadeRibbonPiece(to, from, nearest);
    if (from.depth >= whole) return AddRibbonPiece(from, to);
    if (to.depth <= nearest) return;
    const auto cutAt = [&](float depth) -> Edge {
        const float share = Clamp01((depth - from.depth) / std::max(to.depth - from.depth, 1e-6f));
        const float there = Lerp(from.depth, to.depth, share);
        const std::uint32_t rgba = MixColors(from.rgba, to.rgba, share, Clamp01(there / nearest - 1));
        return {Lerp(from.left, to.left, share), Lerp(from.right, to.right, share), rgba, there};
    };
    const Edge middle = cutAt(whole);
    AddRibbonPiece(cutAt(nearest), middle);
    if (to.depth > whole) AddRibbonPiece(middle, to);
}

void SpritePainter::AddRibbonPiece(const Edge& from, const Edge& to) {
    if (!from.rgba && !to.rgba) return;
    const auto layerOf = [](const Edge& edge) { return std::log2(std::max(edge.depth, 1.0f)) * LayersToDoubleDepth; };
    const float first = layerOf(from), last = layerOf(to);
    const auto [nearest, farthest] = std::minmax(first, last);
    for (float layer = std::floor(nearest); layer < farthest + 1; ++layer) {
        const auto add = [&](Edge edge, float own) {
            edge.rgba = LayerColor(edge.rgba, Clamp01(1 - std::abs(own - layer)));
            _edges.push_back(edge);
        };
        _pieces.push_back({std::exp2(layer / LayersToDoubleDepth), std::uint32_t(_edges.size()), true});
        add(from, first);
        add(to, last);
    }
}

int SpritePainter::DrawScene(const Frame& frame, const ViewItem& view, const SceneBlock& scene) {
    _pieces.clear();
    _edges.clear();
    _corners.clear();
    Frustum frustum(view.camera);
    Vector3 forward = view.camera.rotation * Axis::Forward;

    for (std::uint32_t i = 0; i < frame.sprites.size(); ++i) {
        const Billboard& sprite = frame.sprites[i];
        if (!(view.layers >> sprite.layer & 1)) continue;
        float reach = std::max(sprite.size.x, sprite.size.y) * 0.71f + Length(sprite.movement);
        if (!frustum.Sees(sprite.position, reach)) continue;
        _pieces.push_back({Dot(sprite.position - view.camera.position, forward), i, false});
    }

    for (const Ribbon& ribbon : frame.ribbons) {
        if (!(view.layers >> ribbon.layer & 1)) continue;
        const RibbonPoint* points = &frame.ribbonPoints[ribbon.firstPoint];
        Edge last{};
        for (std::uint32_t i = 0; i < ribbon.pointCount; ++i) {
            const Edge edge = CutRibbon(ribbon, points, i, last, view, scene);
            if (i > 0) {
                Vector3 middle = (points[i].position + points[i - 1].position) * 0.5f;
                float reach = Distance(points[i].position, points[i - 1].position) * 0.5f + points[i].width;
                if (frustum.Sees(middle, reach)) FadeRibbonPiece(last, edge, view.camera.nearPlane);
            }
            last = edge;
        }
    }
    if (_pieces.empty()) return 0;

    // In one layer a ribbon lies before another as a whole.
    std::sort(_pieces.begin(), _pieces.end(), [](const Piece& a, const Piece& b) {
        return a.depth != b.depth ? a.depth > b.depth : a.index < b.index;
    });
    Vector2 uv = SpriteShapes::Corner(SpriteShapes::RibbonSquare);
    constexpr float Side = SpriteShapes::Side;
    for (const Piece& piece : _pieces) {
        if (!piece.isRibbon) {
            AddSprite(frame.sprites[piece.index], view, scene);
            continue;
        }
        const Edge &from = _edges[piece.index], &to = _edges[piece.index + 1];
        float middle = uv.y + Side / 2;
        _corners.push_back({from.left, {uv.x, middle}, from.rgba});
        _corners.push_back({to.left, {uv.x, middle}, to.rgba});
        _corners.push_back({to.right, {uv.x + Side, middle}, to.rgba});
        _corners.push_back({from.right, {uv.x + Side, middle}, from.rgba});
    }
    int count = int(_corners.size() / CornersPerSprite);
    Upload(scene.viewProjection);
    return count;
}

void SpritePainter::AddSpot(const Vector2& place, const Vector2& size, float angle, SpriteShape shape,
                            const Color& light, float depth) {
    Vector2 right = Vector2(std::cos(angle) * size.x, std::sin(angle) * size.y);
    Vector2 up = Vector2(-std::sin(angle) * size.x, std::cos(angle) * size.y);
    std::uint32_t rgba = 0;  // no alpha: it only adds light
    const float parts[] = {light.r, light.g, light.b};
    for (int part = 0; part < 3; ++part) rgba |= std::uint32_t(Clamp01(parts[part]) * 255 + 0.5f) << (part * 8);
    AddCorners(Vector3(place, depth), Vector3(right, 0), Vector3(up, 0), shape, rgba);
}

void SpritePainter::DrawSpots() {
    if (!_corners.empty()) Upload(Matrix4(1));
}

/// Draws and forgets the gathered corners.
void SpritePainter::Upload(const Matrix4& view) {
    std::size_t count = _corners.size() / CornersPerSprite;
    _program.Use();
    SetUniform(_viewPlace, view);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _shapes.Id());
    glBindVertexArray(_array.Id());
    if (count > _indexedSprites) {
        _indexedSprites = std::max<std::size_t>(count * 2, 1024);
        std::vector<std::uint32_t> indices;
        indices.reserve(_indexedSprites * IndicesPerSprite);
        for (std::uint32_t i = 0; i < _indexedSprites; ++i) {
            for (std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(i * CornersPerSprite + corner);
        }
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(indices.size() * sizeof(std::uint32_t)), indices.data(),
                     GL_STATIC_DRAW);
    }
    glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
    glBufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(_corners.size() * sizeof(Corner)), _corners.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, int(count * IndicesPerSprite), GL_UNSIGNED_INT, nullptr);
    _corners.clear();
}

}  // namespace Kite
