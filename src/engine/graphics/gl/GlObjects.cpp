#include "engine/graphics/gl/GlObjects.h"

#include <GLES3/gl3.h>

#include "engine/base/Log.h"
#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {

void DeleteGlTexture(unsigned id) {
    glDeleteTextures(1, &id);
}
void DeleteGlBuffer(unsigned id) {
    glDeleteBuffers(1, &id);
}
void DeleteGlVertexArray(unsigned id) {
    glDeleteVertexArrays(1, &id);
}
void DeleteGlFramebuffer(unsigned id) {
    glDeleteFramebuffers(1, &id);
}
void DeleteGlRenderbuffer(unsigned id) {
    glDeleteRenderbuffers(1, &id);
}
void DeleteGlQuery(unsigned id) {
    glDeleteQueries(1, &id);
}
void DeleteGlProgram(unsigned id) {
    glDeleteProgram(id);
}

template <class Name, class Generate>
static Name MakeGlName(Generate generate) {
    unsigned id = 0;
    generate(1, &id);
    return Name(id);
}

GlTexture MakeGlTexture() {
    return MakeGlName<GlTexture>(glGenTextures);
}
GlBuffer MakeGlBuffer() {
    return MakeGlName<GlBuffer>(glGenBuffers);
}
GlVertexArray MakeGlVertexArray() {
    return MakeGlName<GlVertexArray>(glGenVertexArrays);
}
GlFramebuffer MakeGlFramebuffer() {
    return MakeGlName<GlFramebuffer>(glGenFramebuffers);
}
GlRenderbuffer MakeGlRenderbuffer() {
    return MakeGlName<GlRenderbuffer>(glGenRenderbuffers);
}
GlQuery MakeGlQuery() {
    return MakeGlName<GlQuery>(glGenQueries);
}

static unsigned CompileShader(unsigned kind, const std::string& source) {
    unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error(std::string("A shader can't be compiled: ") + message);
    }
    return shader;
}

ShaderProgram::ShaderProgram(std::string_view vertexSource, std::string_view pixelSource, std::string_view switches) {
    std::string head(ShaderSources::Head);
    for (std::size_t at = 0; at < switches.size();) {
        std::size_t end = std::min(switches.find(' ', at), switches.size());
        head.append("#define ").append(switches.substr(at, end - at)).append("\n");
        at = end + 1;
    }
    head.append(ShaderSources::Common);

    unsigned vertex = CompileShader(GL_VERTEX_SHADER, head + std::string(vertexSource));
    unsigned pixel = CompileShader(GL_FRAGMENT_SHADER, head + std::string(pixelSource));
    _program = GlName<DeleteGlProgram>(glCreateProgram());
    glAttachShader(_program.Id(), vertex);
    glAttachShader(_program.Id(), pixel);
    glLinkProgram(_program.Id());
    glDeleteShader(vertex);
    glDeleteShader(pixel);

    int isGood = 0;
    glGetProgramiv(_program.Id(), GL_LINK_STATUS, &isGood);
    if (!isGood) {
        char message[2000] = "";
        glGetProgramInfoLog(_program.Id(), sizeof message, nullptr, message);
        Log::Error(std::string("Shaders don't fit together: ") + message);
        return;
    }
    unsigned block = glGetUniformBlockIndex(_program.Id(), "Scene");
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(_program.Id(), block, 0);
}

void ShaderProgram::Use() const {
    glUseProgram(_program.Id());
}
int ShaderProgram::Find(const char* uniform) const {
    return glGetUniformLocation(_program.Id(), uniform);
}

void ShaderProgram::SetSampler(const char* uniform, int unit) const {
    Use();
    glUniform1i(Find(uniform), unit);
}

void SetUniform(int place, float value) {
    glUniform1f(place, value);
}
void SetUniform(int place, const Vector2& value) {
    glUniform2fv(place, 1, &value[0]);
}
void SetUniform(int place, const Vector3& value) {
    glUniform3fv(place, 1, &value[0]);
}
void SetUniform(int place, const Vector4& value) {
    glUniform4fv(place, 1, &value[0]);
}
void SetUniform(int place, const glm::mat3& value) {
    glUniformMatrix3fv(place, 1, GL_FALSE, &value[0][0]);
}
void SetUniform(int place, const Matrix4& value) {
    glUniformMatrix4fv(place, 1, GL_FALSE, &value[0][0]);
}
void SetUniform(int place, const Vector3* values, int count) {
    glUniform3fv(place, count, &values[0][0]);
}

DrawTarget::DrawTarget(int width, int height, int samples)
    : _width(width),
      _height(height),
      _samples(samples),
      _framebuffer(MakeGlFramebuffer()),
      _color(MakeGlRenderbuffer()),
      _depth(MakeGlRenderbuffer()) {
    glBindRenderbuffer(GL_RENDERBUFFER, _color.Id());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glBindRenderbuffer(GL_RENDERBUFFER, _depth.Id());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.Id());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _color.Id());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _depth.Id());
}

PictureTarget::PictureTarget(int width, int height)
    : _width(width), _height(height), _texture(MakeGlTexture()), _framebuffer(MakeGlFramebuffer()) {
    glBindTexture(GL_TEXTURE_2D, _texture.Id());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture.Id(), 0);
}

}  // namespace Kite
