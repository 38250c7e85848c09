#include "engine/graphics/gl/SpriteShapes.h"

#include "engine/base/Noise.h"

namespace Kite::SpriteShapes {

namespace {

struct ShapePixel {
    float alpha, shade;
};

float SmoothShapeStep(float from, float to, float at) {
    float t = InverseLerp(from, to, at);
    return t * t * (3 - 2 * t);
}

float CloudyShapeNoise(float x, float y, float scale) {
    return Noise(x * scale, y * scale) * 0.6f + Noise(x * scale * 2.1f + 9, y * scale * 2.1f) * 0.28f +
           Noise(x * scale * 4.3f, y * scale * 4.3f + 5) * 0.12f;
}

/// x and y from -1 to 1.
ShapePixel PaintShapePixel(int square, float x, float y) {
    float far = std::sqrt(x * x + y * y);
    float soft = Clamp01(1 - far);
    switch (SpriteShape(square)) {
        case SpriteShape::Soft:
            return {soft * soft * (3 - 2 * soft), 1};
        case SpriteShape::Puff: {  // a ball of smoke, light from above
            float noise = CloudyShapeNoise(x + 3, y + 7, 1.7f);
            float edge = far + (noise - 0.5f) * 0.9f;
            return {1 - SmoothShapeStep(0.35f, 0.9f, edge), Clamp01(0.78f + y * 0.22f + (noise - 0.5f) * 0.7f)};
        }
        case SpriteShape::Wisp: {
            float noise = CloudyShapeNoise(x * 1.2f + 13, y * 1.2f + 2, 2.2f);
            return {soft * soft * SmoothShapeStep(0.3f, 0.75f, noise) * 1.4f, 0.9f + (noise - 0.5f) * 0.3f};
        }
        case SpriteShape::Flame: {
            float noise = CloudyShapeNoise(x + 21, y + 4, 2.4f);
            float body = Clamp01(1.1f - far * 1.15f - (noise - 0.4f) * 0.8f);
            return {SmoothShapeStep(0, 0.6f, body), 0.75f + 0.25f * body};
        }
        case SpriteShape::Spark:
            return {Clamp01(std::exp(-far * far * 22) + 0.35f * soft * soft * soft), 1};
        case SpriteShape::Ring: {
            float across = (far - 0.8f) / (far < 0.8f ? 0.3f : 0.12f);
            return {Clamp01(std::exp(-across * across * 2.2f)) * Clamp01((1 - far) * 12), 1};
        }
        case SpriteShape::Star: {
            float rays = std::exp(-std::fabs(x) * 46) * soft + std::exp(-std::fabs(y) * 46) * soft;
            return {Clamp01(std::exp(-far * far * 16) + soft * soft * soft * soft * 0.4f + rays * 0.5f), 1};
        }
        case SpriteShape::Disc:
            return {Clamp01((0.96f - far) * 28), 1};
        case SpriteShape::Ray: {
            float along = Clamp01(1 - std::fabs(y)), across = std::exp(-x * x * 9);
            return {along * along * (3 - 2 * along) * across * Clamp01((1 - std::fabs(x)) * 4), 1};
        }
        case SpriteShape::Cloud: {
            float noise = CloudyShapeNoise(x + 31, y + 17, 1.3f);
            float edge = std::sqrt(x * x + y * y * 1.9f) + (noise - 0.5f) * 1.15f;
            return {(1 - SmoothShapeStep(0.2f, 0.85f, edge)) * Clamp01((1 - far) * 5),
                    Clamp01(0.85f + y * 0.3f + (noise - 0.5f) * 0.35f)};
        }
    }
    // the ribbon: soft sides, no ends
    float side = Clamp01(1 - std::fabs(x));
    return {side * side * (3 - 2 * side), 1};
}

}  // namespace

std::vector<std::uint8_t> Paint() {
    std::vector<std::uint8_t> pixels(std::size_t(PictureSize) * PictureSize * 4);
    constexpr int Square = PictureSize / SquaresInRow;
    for (int row = 0; row < PictureSize; ++row) {
        for (int column = 0; column < PictureSize; ++column) {
            float x = (float(column % Square) + 0.5f) / Square * 2 - 1;
            float y = (float(row % Square) + 0.5f) / Square * 2 - 1;
            ShapePixel pixel = PaintShapePixel(row / Square * SquaresInRow + column / Square, x, y);
            float alpha = Clamp01(pixel.alpha);
            std::uint8_t* bytes = &pixels[(std::size_t(row) * PictureSize + std::size_t(column)) * 4];
            bytes[0] = bytes[1] = bytes[2] = std::uint8_t(alpha * pixel.shade * 255 + 0.5f);
            bytes[3] = std::uint8_t(alpha * 255 + 0.5f);
        }
    }
    return pixels;
}

Vector2 Corner(int square) {
    constexpr float Pixel = 1.0f / PictureSize;
    return Vector2(float(square % SquaresInRow), float(square / SquaresInRow)) / float(SquaresInRow) + Pixel;
}

}  // namespace Kite::SpriteShapes
