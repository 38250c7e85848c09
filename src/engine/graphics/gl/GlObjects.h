#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// Owns one name of the graphics driver. `Delete` frees it.
template <void (*Delete)(unsigned)>
class GlName {
public:
    GlName() = default;
    explicit GlName(unsigned id) : _id(id) {}
    GlName(GlName&& other) noexcept : _id(std::exchange(other._id, 0)) {}
    GlName& operator=(GlName&& other) noexcept {
        if (_id) Delete(_id);
        _id = std::exchange(other._id, 0);
        return *this;
    }
    ~GlName() {
        if (_id) Delete(_id);
    }
    unsigned Id() const { return _id; }
    explicit operator bool() const { return _id != 0; }

private:
    unsigned _id = 0;
};

void DeleteGlTexture(unsigned id);
void DeleteGlBuffer(unsigned id);
void DeleteGlVertexArray(unsigned id);
void DeleteGlFramebuffer(unsigned id);
void DeleteGlRenderbuffer(unsigned id);
void DeleteGlQuery(unsigned id);
void DeleteGlProgram(unsigned id);

using GlTexture = GlName<DeleteGlTexture>;
using GlBuffer = GlName<DeleteGlBuffer>;
using GlVertexArray = GlName<DeleteGlVertexArray>;
using GlFramebuffer = GlName<DeleteGlFramebuffer>;
using GlRenderbuffer = GlName<DeleteGlRenderbuffer>;
using GlQuery = GlName<DeleteGlQuery>;

GlTexture MakeGlTexture();
GlBuffer MakeGlBuffer();
GlVertexArray MakeGlVertexArray();
GlFramebuffer MakeGlFramebuffer();
GlRenderbuffer MakeGlRenderbuffer();
GlQuery MakeGlQuery();

/// A pair of shaders. A fault in them is written to the log and draws nothing.
class ShaderProgram {
public:
    ShaderProgram() = default;
    /// `switches` are names that the sources test with #ifdef, separated by blanks.
    ShaderProgram(std::string_view vertexSource, std::string_view pixelSource, std::string_view switches = {});

    void Use() const;
    explicit operator bool() const { return bool(_program); }

    /// Where a uniform lives; below 0 if the shader doesn't use it. Ask once.
    int Find(const char* uniform) const;
    /// Says which texture unit a sampler reads.
    void SetSampler(const char* uniform, int unit) const;

private:
    GlName<DeleteGlProgram> _program;
};

void SetUniform(int place, float value);
void SetUniform(int place, const Vector2& value);
void SetUniform(int place, const Vector3& value);
void SetUniform(int place, const Vector4& value);
void SetUniform(int place, const glm::mat3& value);
void SetUniform(int place, const Matrix4& value);
void SetUniform(int place, const Vector3* values, int count);

/// Where the picture's pixels go: colour and depth with stencil, smooth-edged if `samples` is above 0.
class DrawTarget {
public:
    DrawTarget(int width, int height, int samples);
    int Width() const { return _width; }
    int Height() const { return _height; }
    int Samples() const { return _samples; }
    unsigned Id() const { return _framebuffer.Id(); }

private:
    int _width, _height, _samples;
    GlFramebuffer _framebuffer;
    GlRenderbuffer _color, _depth;
};

/// A texture that can be drawn into, without depth.
class PictureTarget {
public:
    PictureTarget(int width, int height);
    int Width() const { return _width; }
    int Height() const { return _height; }
    unsigned Id() const { return _framebuffer.Id(); }
    unsigned Texture() const { return _texture.Id(); }

private:
    int _width, _height;
    GlTexture _texture;
    GlFramebuffer _framebuffer;
};

}  // namespace Kite
