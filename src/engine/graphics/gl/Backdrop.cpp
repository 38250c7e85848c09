#include "engine/graphics/gl/Backdrop.h"

#include <GLES3/gl3.h>

#include <array>
#include <cmath>

#include "engine/base/Noise.h"
#include "engine/base/Random.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/gl/SceneLight.h"

namespace Kite {

namespace {

constexpr int CloudPictureSize = 256, WavePictureSize = 256;

/// Noise over a square that goes on seamlessly on its other side.
float RepeatingNoise(float x, float y, float period) {
    float right = x / period, top = y / period;
    auto at = [&](float dx, float dy) { return Kite::Noise(x + dx * period, y + dy * period); };
    float low = at(0, 0) * (1 - right) + at(-1, 0) * right, high = at(0, -1) * (1 - right) + at(-1, -1) * right;
    return low * (1 - top) + high * top;
}

GlTexture MakeRepeatingTexture(int size, const std::vector<std::uint8_t>& pixels) {
    GlTexture texture = MakeGlTexture();
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    int levels = 1;
    while (size >> levels) ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, size, size);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size, size, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    return texture;
}

std::vector<std::uint8_t> PaintCloudPattern() {
    constexpr int Size = CloudPictureSize;
    std::vector<float> shapes(std::size_t(Size) * Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            float value = 0, weight = 0.5f, total = 0;
            for (float period = 4; period <= 64; period *= 2) {
                value += weight * RepeatingNoise(float(x) * period / Size, float(y) * period / Size, period);
                total += weight;
                weight *= 0.55f;
            }
            shapes[std::size_t(y * Size + x)] = Clamp01((value / total - 0.5f) * 2.2f + 0.5f);  // from 0 to 1
        }
    }
    auto shape = [&](int x, int y) { return shapes[std::size_t((y + Size) % Size * Size + (x + Size) % Size)]; };
    std::vector<std::uint8_t> pixels(shapes.size() * 4);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            constexpr int Step = 4;
            std::uint8_t* bytes = &pixels[std::size_t(y * Size + x) * 4];
            bytes[0] = std::uint8_t(shape(x, y) * 255);
            bytes[1] = std::uint8_t(Clamp01(0.5f + shape(x - Step, y) - shape(x + Step, y)) * 255);
            bytes[2] = std::uint8_t(Clamp01(0.5f + shape(x, y - Step) - shape(x, y + Step)) * 255);
            bytes[3] = 255;
        }
    }
    return pixels;
}

/// Waves that run about one way; red and green are their slope along x and y. There are many on a large square, or one
/// would see how it repeats.
GlTexture PaintWavePattern() {
    constexpr int Size = WavePictureSize, WaveCount = 24;
    constexpr float LongestWave = 5, ShortestWave = 22;  // how many of them cross the square
    std::vector<Vector2> slopes(std::size_t(Size) * Size);
    Random random(7);
    for (int i = 0; i < WaveCount; ++i) {
        const float count = std::lerp(LongestWave, ShortestWave, random.Value() * random.Value());
        const float way = random.Range(-1.3f, 1.3f), phase = random.Range(0.0f, 2 * Pi);
        const int across = int(std::round(std::cos(way) * count)), along = int(std::round(std::sin(way) * count));
        const float length = std::sqrt(float(across * across + along * along));
        const Vector2 steepest = Vector2(float(across), float(along)) / (length * std::sqrt(length));
        std::array<float, Size> heights;
        for (int at = 0; at < Size; ++at) heights[std::size_t(at)] = std::cos(float(at) * 2 * Pi / Size + phase);
        for (int y = 0; y < Size; ++y) {
            for (int x = 0; x < Size; ++x) {
                const auto at = std::size_t((across * x + along * y) & (Size - 1));
                slopes[std::size_t(y * Size + x)] += steepest * heights[at];
            }
        }
    }
    std::vector<std::uint8_t> pixels;
    for (const Vector2& slope : slopes) {
        for (float part : {0.5f + slope.x * 0.14f, 0.5f + slope.y * 0.14f, 0.0f, 1.0f})
            pixels.push_back(std::uint8_t(Clamp01(part) * 255));
    }
    return MakeRepeatingTexture(Size, pixels);
}

constexpr int SkyColumns = 48, SkyRows = 27, WaterRings = 12, WaterSpokes = 48;  // the shaders know them, too
constexpr int SkyIndices = SkyColumns * SkyRows * 6, WaterIndices = WaterRings * WaterSpokes * 6;

/// Of the sky's grid, then of the water's disc.
std::vector<std::uint16_t> NumberGrids() {
    std::vector<std::uint16_t> indices;
    auto add = [&](int a, int b, int c, int d) {
        for (int corner : {a, b, c, c, b, d}) indices.push_back(std::uint16_t(corner));
    };
    for (int row = 0; row < SkyRows; ++row) {
        for (int column = 0; column < SkyColumns; ++column) {
            int first = row * (SkyColumns + 1) + column;
            add(first, first + 1, first + SkyColumns + 1, first + SkyColumns + 2);
        }
    }
    for (int ring = 0; ring < WaterRings; ++ring) {
        for (int spoke = 0; spoke < WaterSpokes; ++spoke) {
            int inner = ring * WaterSpokes, next = (spoke + 1) % WaterSpokes;
            add(inner + spoke, inner + next, inner + WaterSpokes + spoke, inner + WaterSpokes + next);
        }
    }
    return indices;
}

void DrawGrid(int first, int count) {
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(std::size_t(first) * sizeof(std::uint16_t)));
}

Vector4 SkyLightOf(const Color& color, float alpha) {
    return {color.r * color.r, color.g * color.g, color.b * color.b, alpha};
}

}  // namespace

Backdrop::SkyShader::SkyShader(std::string_view switches)
    : program(ShaderSources::SkyVertex, ShaderSources::SkyPixel, switches),
      right(program.Find("u_right")),
      up(program.Find("u_up")),
      forward(program.Find("u_forward")),
      cloudColor(program.Find("u_cloudColor")),
      cloudPlace(program.Find("u_cloudPlace")),
      lightning(program.Find("u_lightning")),
      pictures(program.Find("u_pictures")),
      seaFloor(program.Find("u_seaFloor")) {
    program.SetSampler("u_clouds", 0);
    program.SetSampler("u_top", 1);
    program.SetSampler("u_bottom", 2);
}

Backdrop::Backdrop(TextureStore& textures)
    : _cloudPixels(std::async(std::launch::async, PaintCloudPattern)),
      _textures(textures),
      _sky(""),
      _stormSky("LIGHTNING"),
      _pictureSky("PICTURE LIGHTNING"),
      _water(ShaderSources::WaterVertex, ShaderSources::WaterPixel),
      _seaFloor(ShaderSources::WaterVertex, ShaderSources::WaterPixel, "FLOOR"),
      _size(_water.Find("u_size")),
      _wavePlace0(_water.Find("u_wavePlace[0]")),
      _wavePlace1(_water.Find("u_wavePlace[1]")),
      _shallow(_water.Find("u_shallow")),
      _deep(_water.Find("u_deep")),
      _floorSize(_seaFloor.Find("u_size")),
      _floorColor(_seaFloor.Find("u_seaFloor")),
      _clouds(MakeRepeatingTexture(CloudPictureSize, _cloudPixels.get())),
      _waves(PaintWavePattern()),
      _grids(MakeGlVertexArray()),
      _gridIndices(MakeGlBuffer()) {
    _water.SetSampler("u_waves", 0);
    const auto indices = NumberGrids();
    glBindVertexArray(_grids.Id());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _gridIndices.Id());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
}

/// What shows through the water where there is no land. It keeps the sky from being drawn there.
void Backdrop::DrawSeaFloor(const WaterItem& water) {
    constexpr float Horizon = 40000;
    _seaFloor.Use();
    SetUniform(_floorSize, Vector4(Horizon, water.height, 1, 0));
    SetUniform(_floorColor, SkyLightOf(water.look.deep, 1));
    glDepthMask(GL_TRUE);
    DrawGrid(SkyIndices, WaterIndices);
    glDepthMask(GL_FALSE);
}

void Backdrop::DrawSky(const Frame& frame, const ViewItem& view, bool isFlipped, std::uint32_t frameNumber) {
    static const NameId UseCubemap = "SKYBOX_CUBEMAP", Cubemap = "_SkyboxCubemap", Top = "_SkyboxTexTop",
                        Bottom = "_SkyboxTexBottom", Thunderstorm = "USE_EFFECT_THUNDERSTORM";
    bool isPanorama = ShaderGlobals::HasKeyword(UseCubemap);
    auto top = ShaderGlobals::GetTexture(isPanorama ? Cubemap : Top);
    auto bottom = ShaderGlobals::GetTexture(Bottom);
    const SkyShader& shader = top ? _pictureSky : ShaderGlobals::HasKeyword(Thunderstorm) ? _stormSky : _sky;

    const CameraView& camera = view.camera;
    const WaterItem* water = frame.waters.empty() ? nullptr : &frame.waters.front();
    float aboveWater = water ? camera.position.y - water->height : 0;
    glBindVertexArray(_grids.Id());
    if (aboveWater > 0) DrawSeaFloor(*water);

    float halfHeight = std::tan(camera.fieldOfView / DegreesPerRadian / 2);
    shader.program.Use();
    SetUniform(shader.right, camera.rotation * Axis::Right * halfHeight * camera.aspect);
    SetUniform(shader.up, camera.rotation * Axis::Up * halfHeight * (isFlipped ? -1.0f : 1.0f));
    SetUniform(shader.forward, camera.rotation * Axis::Forward);
    const Surroundings& around = frame.surroundings;
    SetUniform(shader.cloudColor, SkyLightOf(around.cloudColor, around.clouds));
    float drift = frame.time * 0.0006f * around.cloudSpeed;
    SetUniform(shader.cloudPlace, Vector4(drift, drift * 0.6f, LightningPlace(frame.time), 0));
    Color flash = LightningGlow(frame.time);
    SetUniform(shader.lightning, Vector4(flash.r, flash.g, flash.b, 0));
    SetUniform(shader.seaFloor, aboveWater > 0 ? SkyLightOf(water->look.deep, aboveWater) : Vector4(0));
    SetUniform(shader.pictures, Vector4(isPanorama, 0, 0, 0));

    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _clouds.Id());
    if (top) {
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, _textures.Get(top.get(), frameNumber));
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_2D, _textures.Get(bottom ? bottom.get() : top.get(), frameNumber));
    }
    DrawGrid(0, SkyIndices);
}

void Backdrop::DrawWater(const Frame& frame, const ViewItem& view, const WaterItem& water) {
    const Vector3& camera = view.camera.position;
    // Two sizes of the same waves, moving apart; the camera's place in them is worked
    // out here, where far from the origin there are digits enough.
    auto place = [&](float size, const Vector2& drift, bool isTurned) {
        constexpr Vector2 Turn(0.8f, 0.6f);  // the shader knows it, too
        Vector2 at(camera.x, camera.z);
        if (isTurned) at = {Dot(at, Turn), Dot(at, Vector2(-Turn.y, Turn.x))};
        at = at / size + drift * frame.time;
        return Vector4(at - glm::floor(at), 1 / size, 0);
    };
    _water.Use();
    SetUniform(_wavePlace0, place(460, {0.0055f, 0.0037f}, false));
    SetUniform(_wavePlace1, place(147, {-0.010f, 0.0137f}, true));
    SetUniform(_shallow, SkyLightOf(water.look.shallow, water.look.waves * 0.45f));
    SetUniform(_deep, SkyLightOf(water.look.deep, water.look.clearness));
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _waves.Id());
    glBindVertexArray(_grids.Id());
    SetUniform(_size, Vector4(view.camera.farPlane * 1.1f, water.height, 0, 0));
    DrawGrid(SkyIndices, WaterIndices);

    // The sea reaches the horizon also for a camera that doesn't see so far.
    constexpr float Horizon = 40000;
    if (view.camera.farPlane >= Horizon) return;
    SetUniform(_size, Vector4(Horizon, water.height, 1, 0));
    DrawGrid(SkyIndices, WaterIndices);
}

}  // namespace Kite
