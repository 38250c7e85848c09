#include "engine/graphics/gl/Finisher.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <string>

namespace Kite {

Finisher::Pass::Pass(std::string_view pixelSource, std::string_view switches, const char* uniform)
    : program(ShaderSources::ScreenVertex, pixelSource, switches),
      values(program.Find(uniform)),
      pixel(program.Find("u_pixel")) {
    program.SetSampler("u_picture", 0);
    program.SetSampler("u_glow", 1);
    program.SetSampler("u_table", 2);
}

Finisher::Finisher()
    : _bright(ShaderSources::BrightPixel, "", "u_step"),
      _blur(ShaderSources::BlurPixel, "", "u_step"),
      _nothing(MakeGlVertexArray()) {
    for (int parts = 0; parts < 8; ++parts) {
        std::string switches;
        if (parts & 1) switches += "SMOOTH ";
        if (parts & 2) switches += "GLOW ";
        if (parts & 4) switches += "TABLE ";
        _finishes.emplace_back(ShaderSources::FinishPixel, switches, "u_finish");
    }
}

void Finisher::Draw(const Pass& pass, unsigned picture, const Vector4& values) {
    pass.program.Use();
    SetUniform(pass.values, values);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, picture);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// What is bright, a quarter the size and blurred; and once more at a sixteenth, for the wide shine.
void Finisher::DrawGlow(const PictureTarget& picture, float threshold) {
    auto prepare = [&](std::optional<PictureTarget>& small, int part) {
        int width = std::max(picture.Width() / part, 1), height = std::max(picture.Height() / part, 1);
        if (!small || small->Width() != width || small->Height() != height) small.emplace(width, height);
    };
    auto into = [&](const PictureTarget& small) {
        glBindFramebuffer(GL_FRAMEBUFFER, small.Id());
        glViewport(0, 0, small.Width(), small.Height());
    };
    auto pixel = [](const PictureTarget& source) {
        return Vector4(1 / float(source.Width()), 1 / float(source.Height()), 0, 0);
    };
    auto blur = [&](std::optional<PictureTarget>(&pair)[2]) {
        into(*pair[1]);
        Draw(_blur, pair[0]->Texture(), pixel(*pair[0]) * Vector4(1, 0, 0, 0));
        into(*pair[0]);
        Draw(_blur, pair[1]->Texture(), pixel(*pair[0]) * Vector4(0, 1, 0, 0));
    };
    for (int i = 0; i < 2; ++i) {
        prepare(_small[i], 4);
        prepare(_smaller[i], 16);
    }
    into(*_small[0]);
    Draw(_bright, picture.Texture(), pixel(picture) + Vector4(0, 0, threshold, 0));
    blur(_small);
    into(*_smaller[0]);
    Draw(_blur, _small[0]->Texture(), pixel(*_small[0]) * Vector4(1, 0, 0, 0));
    blur(_smaller);
    into(*_small[0]);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
    Draw(_finishes[0], _smaller[0]->Texture(), Vector4(0));
    glDisable(GL_BLEND);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, _small[0]->Texture());
}

void Finisher::Finish(const PictureTarget& picture, unsigned target, const PostProcessSettings* post, unsigned table,
                      int tableSize, bool smoothsEdges) {
    bool hasGlow = post && post->glow > 0;
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    glBindVertexArray(_nothing.Id());
    if (hasGlow) DrawGlow(picture, post->glowThreshold);
    if (table) {
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_3D, table);
    }

    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, picture.Width(), picture.Height());
    const Pass& pass = _finishes[std::size_t(smoothsEdges * 1 + hasGlow * 2 + (table ? 4 : 0))];
    pass.program.Use();
    SetUniform(pass.pixel, Vector4(1 / float(picture.Width()), 1 / float(picture.Height()), 0, 0));
    float points = float(std::max(tableSize, 1));
    Draw(pass, picture.Texture(), Vector4(hasGlow ? post->glow : 0, (points - 1) / points, 0.5f / points, 0));
}

}  // namespace Kite
