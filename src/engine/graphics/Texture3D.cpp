#include "engine/graphics/Texture3D.h"

#include <algorithm>
#include <atomic>
#include <cmath>

#include "engine/base/Errors.h"
#include "engine/graphics/Colors.h"
#include "engine/graphics/Picture.h"

namespace Kite {

static std::uint64_t NextTexture3DId() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

Texture3D::Texture3D(int size) : _size(size), _id(NextTexture3DId()) {
    if (size < 2 || size > 64) throw ArgumentOutOfRangeError("size");
    _pixels.resize(std::size_t(size * size * size));
}

std::shared_ptr<Texture3D> Texture3D::Neutral(int size) {
    auto table = std::make_shared<Texture3D>(size);
    float last = float(size - 1);
    std::size_t i = 0;
    for (int b = 0; b < size; ++b) {
        for (int g = 0; g < size; ++g) {
            for (int r = 0; r < size; ++r) table->_pixels[i++] = {float(r) / last, float(g) / last, float(b) / last, 1};
        }
    }
    return table;
}

std::shared_ptr<Texture3D> Texture3D::FromPicture(const Texture& picture) {
    int size = picture.Height();
    if (picture.Width() != size * size)
        throw ArgumentError("A colour table is a row of as many squares as it is high.");
    auto table = std::make_shared<Texture3D>(size);
    std::size_t i = 0;
    for (int b = 0; b < size; ++b) {
        for (int g = 0; g < size; ++g) {
            for (int r = 0; r < size; ++r) table->_pixels[i++] = picture.Pixel(b * size + r, g);
        }
    }
    return table;
}

Color Texture3D::Sample(const Color& input) const {
    float last = float(_size - 1);
    float at[3] = {std::clamp(input.r, 0.0f, 1.0f) * last, std::clamp(input.g, 0.0f, 1.0f) * last,
                   std::clamp(input.b, 0.0f, 1.0f) * last};
    int low[3];
    for (int axis = 0; axis < 3; ++axis) low[axis] = std::min(int(at[axis]), _size - 2);

    auto pixel = [&](int r, int g, int b) {
        return _pixels[std::size_t(((low[2] + b) * _size + low[1] + g) * _size + low[0] + r)];
    };
    auto along = [&](int g, int b) { return Lerp(pixel(0, g, b), pixel(1, g, b), at[0] - float(low[0])); };
    Color front = Lerp(along(0, 0), along(1, 0), at[1] - float(low[1]));
    Color back = Lerp(along(0, 1), along(1, 1), at[1] - float(low[1]));
    Color result = Lerp(front, back, at[2] - float(low[2]));
    result.a = input.a;
    return result;
}

std::shared_ptr<Texture3D> ColorMood::MakeTable(int size) const {
    auto table = Texture3D::Neutral(size);
    for (Color& color : table->Pixels()) {
        float grey = color.r * 0.30f + color.g * 0.59f + color.b * 0.11f;
        float* parts[] = {&color.r, &color.g, &color.b};
        const float dark[] = {shadows.r, shadows.g, shadows.b}, bright[] = {lights.r, lights.g, lights.b};
        const float warm[] = {0.12f * warmth, 0.03f * warmth, -0.14f * warmth};
        for (int i = 0; i < 3; ++i) {
            float value = std::lerp(grey, *parts[i], saturation) * brightness;
            value = (value - 0.5f) * contrast + 0.5f;
            value *= 1 + warm[i];
            value += (dark[i] - 0.5f) * (1 - grey) * (1 - grey) * 0.5f + (bright[i] - 0.5f) * grey * grey * 0.5f;
            *parts[i] = Clamp01(value);
        }
    }
    return table;
}

void ColorMood::Describe(Type<ColorMood>& type) {
    type.Fields<&ColorMood::brightness, &ColorMood::contrast, &ColorMood::saturation, &ColorMood::warmth,
                &ColorMood::shadows, &ColorMood::lights>();
}

std::shared_ptr<Texture3D> AssetKind<Texture3D>::Read(const AssetFile& file) {
    if (file.file.extension() == ".xml") {
        ColorMood mood;
        ReadRecord(TypeOf<ColorMood>(), &mood, file);
        return mood.MakeTable();
    }
    auto picture = LoadPicture(file.file);
    if (!picture) return nullptr;
    try {
        return Texture3D::FromPicture(*picture);
    } catch (const Error& error) {
        file.Fail(error.what());
    }
}

}  // namespace Kite
