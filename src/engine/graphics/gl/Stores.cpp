#include "engine/graphics/gl/Stores.h"

#include <GLES3/gl3.h>

#include <cstddef>

namespace Kite {

namespace {

void SetTextureSampling(int target, int shrink, int grow, int wrap) {
    glTexParameteri(unsigned(target), GL_TEXTURE_MIN_FILTER, shrink);
    glTexParameteri(unsigned(target), GL_TEXTURE_MAG_FILTER, grow);
    glTexParameteri(unsigned(target), GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(unsigned(target), GL_TEXTURE_WRAP_T, wrap);
    if (target == GL_TEXTURE_3D) glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_R, wrap);
}

/// Makes a picture half as large, for where it is drawn small. Drivers could do that, too, but those that draw without
/// a graphics card take so long that a new screen would hang.
void Halve(std::uint8_t* pixels, int width, int height) {
    struct Mix {
        std::size_t first, second;  // neighbours
        unsigned share;             // of the second, in 256 parts
    };
    const auto mixes = [](int size) {
        std::vector<Mix> all(std::size_t(std::max(size / 2, 1)));
        for (std::size_t i = 0; i < all.size(); ++i) {
            const float place = (float(i) + 0.5f) * float(size) / float(all.size()) - 0.5f;
            const auto first = std::size_t(place);
            all[i] = {first, std::min(first + 1, std::size_t(size) - 1), unsigned((place - float(first)) * 256)};
        }
        return all;
    };
    const std::vector<Mix> columns = mixes(width);
    std::uint8_t* to = pixels;  // never ahead of what is still to be read
    for (const Mix& row : mixes(height)) {
        const std::uint8_t *upper = pixels + row.first * std::size_t(width) * 4,
                           *lower = pixels + row.second * std::size_t(width) * 4;
        for (const Mix& column : columns) {
            for (std::size_t part = 0; part < 4; ++part) {
                const auto across = [&](const std::uint8_t* from) {
                    return from[column.first * 4 + part] * (256 - column.share) +
                           from[column.second * 4 + part] * column.share;
                };
                *to++ = std::uint8_t((across(upper) * (256 - row.share) + across(lower) * row.share + 32768) >> 16);
            }
        }
    }
}

template <class Copies>
void EraseUnusedCopies(Copies& copies, std::uint32_t frame) {
    std::erase_if(copies, [frame](const auto& entry) { return frame - entry.second.lastUsed > FramesUntilForgotten; });
}

}  // namespace

TextureStore::TextureStore() : _white(MakeGlTexture()) {
    const std::uint8_t white[4] = {255, 255, 255, 255};
    glBindTexture(GL_TEXTURE_2D, _white.Id());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, white);
    SetTextureSampling(GL_TEXTURE_2D, GL_NEAREST, GL_NEAREST, GL_CLAMP_TO_EDGE);
}

unsigned TextureStore::Get(const Texture* texture, std::uint32_t frame) {
    if (!texture) return _white.Id();
    if (auto* target = dynamic_cast<const RenderTexture*>(texture)) return Target(*target, frame).Texture();
    Copy& copy = _copies[texture->Id()];
    copy.lastUsed = frame;
    if (copy.version != texture->Version()) Upload(copy, *texture);
    return copy.texture.Id();
}

void TextureStore::Upload(Copy& copy, const Texture& texture) {
    bool isNew = !copy.texture;
    bool isWhole = isNew || texture.hasMipmaps;
    int from = isWhole ? 0 : texture._changedFrom;
    int to = isWhole ? texture.Height() : texture._changedTo;
    if (isNew) copy.texture = MakeGlTexture();
    glBindTexture(GL_TEXTURE_2D, copy.texture.Id());

    std::size_t rowSize = std::size_t(texture.Width()) * 4;
    _rows.resize(rowSize * std::size_t(to - from));
    const std::uint8_t* source = texture.Pixels().data() + rowSize * std::size_t(from);
    for (std::size_t i = 0; i < _rows.size(); i += 4) {
        unsigned alpha = source[i + 3];
        for (std::size_t part = 0; part < 3; ++part)
            _rows[i + part] = std::uint8_t((source[i + part] * alpha + 127) / 255);
        _rows[i + 3] = std::uint8_t(alpha);
    }

    if (isNew) {
        int levels = 1;
        if (texture.hasMipmaps) {
            while (std::max(texture.Width(), texture.Height()) >> levels) ++levels;
        }
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, texture.Width(), texture.Height());
        bool isSharp = texture.filter == Texture::Filter::Sharp;
        int shrink = isSharp ? GL_NEAREST : texture.hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
        SetTextureSampling(GL_TEXTURE_2D, shrink, isSharp ? GL_NEAREST : GL_LINEAR,
                           texture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    }
    if (to > from) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, texture.Width(), to - from, GL_RGBA, GL_UNSIGNED_BYTE, _rows.data());
    }
    int width = texture.Width(), height = texture.Height();
    for (int level = 1; texture.hasMipmaps && std::max(width, height) > 1; ++level) {
        Halve(_rows.data(), width, height);
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, _rows.data());
    }
    copy.version = texture.Version();
    texture._changedFrom = texture._changedTo = 0;
    if (texture._source) {
        texture._pixels = std::vector<std::uint8_t>();  // {} would keep the memory
        copy.onlyFor = texture._life;
    }
}

unsigned TextureStore::Get(const Texture3D& texture, std::uint32_t frame) {
    Copy& copy = _copies3D[texture.Id()];
    copy.lastUsed = frame;
    if (copy.version == texture.Version()) return copy.texture.Id();
    int size = texture.Size();
    bool isNew = !copy.texture;
    if (isNew) copy.texture = MakeGlTexture();
    glBindTexture(GL_TEXTURE_3D, copy.texture.Id());
    if (isNew) {
        glTexStorage3D(GL_TEXTURE_3D, 1, GL_RGBA16F, size, size, size);
        SetTextureSampling(GL_TEXTURE_3D, GL_LINEAR, GL_LINEAR, GL_CLAMP_TO_EDGE);
    }
    glTexSubImage3D(GL_TEXTURE_3D, 0, 0, 0, 0, size, size, size, GL_RGBA, GL_FLOAT, texture.Pixels().data());
    copy.version = texture.Version();
    return copy.texture.Id();
}

const PictureTarget& TextureStore::Target(const RenderTexture& texture, std::uint32_t frame) {
    auto found = _targets.find(texture.Id());
    if (found == _targets.end()) {
        int drawnInto = 0;  // a widget may ask for it in the middle of a picture
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &drawnInto);
        PictureTarget target(texture.Width(), texture.Height());
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glBindFramebuffer(GL_FRAMEBUFFER, unsigned(drawnInto));
        found = _targets.emplace(texture.Id(), Drawn{std::move(target), frame}).first;
    }
    found->second.lastUsed = frame;
    return found->second.target;
}

const PictureTarget* TextureStore::FindTarget(const RenderTexture& texture) const {
    auto found = _targets.find(texture.Id());
    return found == _targets.end() ? nullptr : &found->second.target;
}

void TextureStore::ForgetUnused(std::uint32_t frame) {
    std::erase_if(_copies, [frame](const auto& entry) {
        const Copy& copy = entry.second;
        return frame - copy.lastUsed > FramesUntilForgotten && copy.onlyFor.expired();
    });
    EraseUnusedCopies(_copies3D, frame);
    EraseUnusedCopies(_targets, frame);
}

void MeshStore::Bind(const Mesh& mesh, std::uint32_t frame) {
    Copy& copy = _copies[mesh.Id()];
    copy.lastUsed = frame;
    if (!copy.array) {
        copy.array = MakeGlVertexArray();
        copy.vertices = MakeGlBuffer();
        copy.indices = MakeGlBuffer();
    }
    glBindVertexArray(copy.array.Id());
    if (copy.version == mesh.Version()) return;

    copy.version = mesh.Version();
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices.Id());
    glBufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(mesh.Vertices().size() * sizeof(MeshVertex)), mesh.Vertices().data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.indices.Id());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(mesh.Indices().size() * sizeof(std::uint32_t)),
                 mesh.Indices().data(), GL_STATIC_DRAW);

    struct Part {
        int count;
        unsigned type;
        std::size_t offset;
    };
    const Part parts[] = {{3, GL_FLOAT, offsetof(MeshVertex, position)},
                          {3, GL_FLOAT, offsetof(MeshVertex, normal)},
                          {2, GL_FLOAT, offsetof(MeshVertex, uv)},
                          {4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, rgba)},
                          {4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, surface)}};
    for (unsigned i = 0; i < std::size(parts); ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, parts[i].count, parts[i].type, parts[i].type == GL_UNSIGNED_BYTE, sizeof(MeshVertex),
                              reinterpret_cast<const void*>(parts[i].offset));
    }
}

void MeshStore::ForgetUnused(std::uint32_t frame) {
    EraseUnusedCopies(_copies, frame);
}

}  // namespace Kite
