#include "engine/graphics/Picture.h"

#include <png.h>

#include <fstream>
#include <iterator>
#include <string>

#include "engine/base/Log.h"

namespace Kite {

static constexpr std::uint32_t LongestPictureSide = 8192;

std::shared_ptr<Texture> DecodePicture(std::span<const std::uint8_t> bytes, std::string_view name) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    auto fail = [&](std::string_view reason) -> std::shared_ptr<Texture> {
        Log::Error("Picture " + std::string(name) + " can't be read: " + std::string(reason));
        png_image_free(&image);
        return nullptr;
    };
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return fail(image.message);
    if (image.width > LongestPictureSide || image.height > LongestPictureSide) return fail("it is too large");

    image.format = PNG_FORMAT_RGBA;
    std::vector<std::uint8_t> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) return fail(image.message);
    auto texture = std::make_shared<Texture>(int(image.width), int(image.height), std::move(pixels));
    texture->name = name;
    return texture;
}

std::shared_ptr<Texture> LoadPicture(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) {
        Log::Error("Picture " + path.string() + " can't be read: there is no such file");
        return nullptr;
    }
    std::vector<std::uint8_t> bytes{std::istreambuf_iterator<char>(file), {}};
    auto texture = DecodePicture(bytes, path.string());
    if (!texture) return nullptr;
    texture->name = path.stem().string();
    texture->SetSource([path]() -> std::vector<std::uint8_t> {
        auto again = LoadPicture(path);
        return again ? std::move(again->Pixels()) : std::vector<std::uint8_t>();
    });
    return texture;
}

bool SavePicture(const std::filesystem::path& path, const Texture& picture, bool hasAlpha) {
    std::vector<std::uint8_t> bytes = picture.Pixels();
    if (!hasAlpha) {
        std::uint8_t* end = bytes.data();
        for (const std::uint8_t *pixel = end, *last = end + bytes.size(); pixel != last; pixel += 4) {
            end = std::copy(pixel, pixel + 3, end);
        }
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = std::uint32_t(picture.Width());
    image.height = std::uint32_t(picture.Height());
    image.format = hasAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    if (!hasAlpha) image.flags = PNG_IMAGE_FLAG_FAST;  // whole screens, which nobody keeps
    if (!bytes.empty() && png_image_write_to_file(&image, path.c_str(), 0, bytes.data(), 0, nullptr)) return true;
    Log::Error("Picture " + path.string() + " can't be written: " + image.message);
    return false;
}

std::shared_ptr<Texture> AssetKind<Texture>::Read(const AssetFile& file) {
    auto texture = LoadPicture(file.file);
    if (texture) texture->repeats = texture->hasMipmaps = true;
    return texture;
}

}  // namespace Kite
