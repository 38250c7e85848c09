#include "engine/graphics/Material.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Errors.h"
#include "engine/base/Noise.h"
#include "engine/graphics/Colors.h"
#include "engine/graphics/Picture.h"
#include "engine/scene/Type.h"

namespace Kite {

void MaterialValues::Set(NameId name, const Vector4& value) {
    for (auto& [known, kept] : _values) {
        if (known != name) continue;
        kept = value;
        return;
    }
    _values.emplace_back(name, value);
}

void MaterialValues::Remove(NameId name) {
    std::erase_if(_values, [name](const auto& entry) { return entry.first == name; });
}

const Vector4* MaterialValues::Find(NameId name) const {
    for (auto& [known, value] : _values) {
        if (known == name) return &value;
    }
    return nullptr;
}

Vector4 MaterialValues::Get(NameId name, const Vector4& fallback) const {
    const Vector4* value = Find(name);
    return value ? *value : fallback;
}

float MaterialValues::GetFloat(NameId name, float fallback) const {
    const Vector4* value = Find(name);
    return value ? value->x : fallback;
}

Color MaterialValues::GetColor(NameId name, const Color& fallback) const {
    const Vector4* value = Find(name);
    return value ? Color{value->x, value->y, value->z, value->w} : fallback;
}

namespace {

constexpr int SkinPictureSize = 128;

enum class SkinKind { Camouflage, Splinter, Digital, Stripes };

/// Which of the colours lies at that place of the repeating square (0 to 1).
int ChooseSkinColor(SkinKind kind, float x, float y, int count) {
    auto spots = [](float u, float v, float seed) {  // noise that goes on seamlessly
        auto at = [&](float dx, float dy) { return Noise((u + dx) * 5 + seed, (v + dy) * 5 + seed); };
        float low = at(0, 0) * (1 - u) + at(-1, 0) * u, high = at(0, -1) * (1 - u) + at(-1, -1) * u;
        return low * (1 - v) + high * v;
    };
    if (kind == SkinKind::Stripes) return int(y * float(count)) % count;
    if (kind == SkinKind::Splinter) {
        // Two rows of zigzag lines make sharp pieces.
        int piece = int(std::floor(y * 4 + std::fabs(x * 4 - std::floor(x * 4) - 0.5f) * 1.6f)) +
                    int(std::floor(x * 3 + std::fabs(y * 3 - std::floor(y * 3) - 0.5f) * 1.4f));
        return piece % count;
    }
    if (kind == SkinKind::Digital) {
        constexpr float Blocks = 24;
        x = std::floor(x * Blocks) / Blocks;
        y = std::floor(y * Blocks) / Blocks;
    }
    constexpr float Middle = 0.54f;
    for (int color = count - 1; color > 0; --color) {
        if (spots(x, y, float(color) * 13.7f) > Middle) return color;
    }
    return 0;
}

}  // namespace

SkinPattern SkinPattern::Parse(std::string_view text) {
    std::size_t end = std::min(text.find(' '), text.size());
    auto kind = EnumFromText<SkinKind>(text.substr(0, end));
    if (!kind) throw ArgumentError("A pattern begins with one of " + EnumNameList<SkinKind>());

    std::vector<Color> colors;
    while (end < text.size()) {
        std::size_t start = end + 1;
        end = std::min(text.find(' ', start), text.size());
        auto color = ParseModelColor(text.substr(start, end - start));
        if (!color) throw ArgumentError("\"" + std::string(text.substr(start, end - start)) + "\" is not a colour");
        colors.push_back(*color);
    }
    if (colors.size() < 2 || colors.size() > 4) throw ArgumentError("A pattern needs two to four colours");

    auto texture = std::make_shared<Texture>(SkinPictureSize, SkinPictureSize);
    texture->repeats = texture->hasMipmaps = true;
    std::uint8_t* bytes = texture->Pixels().data();
    for (int y = 0; y < SkinPictureSize; ++y) {
        for (int x = 0; x < SkinPictureSize; ++x) {
            int chosen =
                ChooseSkinColor(*kind, float(x) / SkinPictureSize, float(y) / SkinPictureSize, int(colors.size()));
            std::uint32_t rgba = PackColor(colors[std::size_t(chosen)]);
            for (int part = 0; part < 4; ++part) *bytes++ = std::uint8_t(rgba >> (part * 8));
        }
    }
    return {texture};
}

void Material::Describe(Type<Material>& type) {
    type.Fields<&Material::shading, &Material::color, &Material::paint1, &Material::paint2, &Material::paint3,
                &Material::texture, &Material::pattern, &Material::patternSize, &Material::isTransparent,
                &Material::isAdditive, &Material::isTwoSided>();
}

}  // namespace Kite
