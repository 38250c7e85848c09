#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>

#include "engine/graphics/Texture.h"
#include "engine/scene/Assets.h"

namespace Kite {

/// Picture files (PNG). A file that is missing or broken gives none and a line in the log.
std::shared_ptr<Texture> LoadPicture(const std::filesystem::path& path);

/// The same from memory; `name` is for the log.
std::shared_ptr<Texture> DecodePicture(std::span<const std::uint8_t> bytes, std::string_view name);

/// Without alpha, what was on the screen looks the same in any viewer.
bool SavePicture(const std::filesystem::path& path, const Texture& picture, bool hasAlpha = false);

/// Pictures on models: they repeat, and stay calm far away.
template <>
struct AssetKind<Texture> {
    static constexpr std::string_view Extensions = ".png";
    static std::shared_ptr<Texture> Read(const AssetFile& file);
};

}  // namespace Kite
