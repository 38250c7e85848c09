#include "engine/graphics/gl/MeshPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

#include "engine/graphics/ShaderGlobals.h"

namespace Kite {

namespace {

const Material StandardMaterial;
constexpr float DitherSize = 1 / 512.0f;  // wide enough not to repeat on one aircraft
constexpr float GrainReach = 1600;        // metres; the shader knows it, too
constexpr float VastRadius = 5000;        // metres
constexpr float VanishingShare = 0.08f;   // of the distance at which a view lets go of a layer

Vector3 PaintLight(const Color& color) {
    return {color.r * color.r, color.g * color.g, color.b * color.b};
}

const Vector4* FindMeshValue(const MeshItem& item, const Material& material, NameId name) {
    const Vector4* value = item.properties ? item.properties->Find(name) : nullptr;
    return value ? value : material.values.Find(name);
}

float GetMeshValue(const MeshItem& item, const Material& material, NameId name, float fallback) {
    const Vector4* value = FindMeshValue(item, material, name);
    return value ? value->x : fallback;
}

bool IsLampNear(const SceneBlock& scene, const Vector3& center, float radius) {
    for (int i = 0; i < int(scene.counts.x); ++i) {
        float reach = 1 / scene.lightPlaces[i].w + radius;
        Vector3 way = Vector3(scene.lightPlaces[i]) - center;
        if (LengthSquared(way) < reach * reach) return true;
    }
    return false;
}

}  // namespace

MeshPainter::MeshPainter(TextureStore& textures, MeshStore& meshes, unsigned noise)
    : _textures(textures), _meshes(meshes), _noise(noise) {}

const MeshPainter::Shader& MeshPainter::Get(std::uint8_t switches) {
    auto found = _shaders.find(switches);
    if (found != _shaders.end()) return found->second;

    static constexpr std::pair<Switch, const char*> Names[] = {
        {PixelLit, "PIXEL_LIT "}, {Textured, "TEXTURED "}, {Dissolving, "DISSOLVE "}, {Unlit, "UNLIT "},
        {Vapour, "VAPOUR "},      {Shadow, "SHADOW "},     {Grain, "GRAIN "}};
    std::string text;
    for (auto& [flag, name] : Names) {
        if (switches & flag) text += name;
    }
    if (!(switches & ~Unlit)) text += "FINISHED ";
    Shader shader{
        ShaderProgram(ShaderSources::MeshVertex, ShaderSources::MeshPixel, text), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    const ShaderProgram& program = shader.program;
    shader.pose = program.Find("u_pose");
    shader.turn = program.Find("u_turn");
    shader.color = program.Find("u_color");
    shader.paint = program.Find("u_paint");
    shader.pattern = program.Find("u_pattern");
    shader.mix = program.Find("u_mix");
    shader.dissolve = program.Find("u_dissolve");
    shader.rings = program.Find("u_rings");
    shader.shifts = program.Find("u_shifts");
    shader.noiseShift = program.Find("u_noiseShift");
    program.SetSampler("u_texture", 0);
    program.SetSampler("u_dither", 1);
    program.SetSampler("u_noise", 2);
    return _shaders.emplace(switches, std::move(shader)).first->second;
}

void MeshPainter::WarmUp() {
    for (int switches : {0, int(PixelLit), int(Textured), int(Dissolving), int(Unlit), int(Vapour | Unlit),
                         int(Shadow | Unlit), int(Unlit | Textured), int(Grain)}) {
        Get(std::uint8_t(switches));
    }
}

void MeshPainter::Choose(const Frame& frame, const ViewItem& view, const SceneBlock& scene) {
    static const NameId Dissolve = "_Dissolve", CanDissolve = "MATERIAL_DISSOLVE", HasGrain = "_Grain";
    _solid.clear();
    _laidOn.clear();
    _transparent.clear();
    Frustum frustum(view.camera);
    bool canDissolve = ShaderGlobals::HasKeyword(CanDissolve);

    // Of its distance: less than a pixel of a large screen.
    const float smallestSeen = std::tan(view.camera.fieldOfView / 2 / DegreesPerRadian) / 1800;

    for (const MeshItem& item : frame.meshes) {
        if (!item.mesh || item.mesh->Indices().empty() || !(view.layers >> item.layer & 1)) continue;
        const Bounds& box = item.mesh->Box();
        Vector3 center(item.pose * Vector4(box.center, 1));
        float grown = std::max({LengthSquared(Vector3(item.pose[0])), LengthSquared(Vector3(item.pose[1])),
                                LengthSquared(Vector3(item.pose[2]))});
        float radius = box.Radius() * std::sqrt(grown);
        float far = Distance(center, view.camera.position);
        float share = item.ShareAt(far);
        if (view.cullDistances) {
            const float farthest = (*view.cullDistances)[std::size_t(item.layer)] + radius;
            share = std::min(share, (farthest - far) / (farthest * VanishingShare));
        }
        if (share <= 0 || radius < far * smallestSeen || !frustum.Sees(center, radius)) continue;

        const Material& material = item.material ? *item.material : StandardMaterial;
        std::uint8_t switches = 0;
        if (material.texture || material.pattern.texture) switches |= Textured;
        if (material.shading == Material::Shading::Unlit) switches |= Unlit;
        if (material.shading == Material::Shading::Vapour) switches |= Vapour | Unlit;
        if (material.shading == Material::Shading::Shadow) switches |= Shadow | Unlit;
        if (!(switches & Unlit) && IsLampNear(scene, center, radius)) switches |= PixelLit;
        if (far - radius < GrainReach && material.values.Find(HasGrain)) switches |= Grain;
        if (radius > VastRadius) switches |= Vast;
        if (canDissolve && (!(switches & Unlit) || switches & Shadow)) {
            float shown = GetMeshValue(item, material, Dissolve, 1);
            if (shown <= 0.02f) continue;
            if (switches & Shadow) {
                share *= shown;  // it is soft, and the pattern isn't
            } else if (shown < 0.98f) {
                switches |= Dissolving;
            }
        }
        const bool isTransparent = material.isTransparent || material.isAdditive || switches & (Vapour | Shadow);
        const bool isLand = item.settlingTo > 0;
        const float settled = isLand ? InverseLerp(item.settlingFrom, item.settlingTo, far) : 0;
        std::vector<Chosen>& those = share < 1 && isLand ? _laidOn : share < 1 || isTransparent ? _transparent : _solid;
        those.push_back({far - radius * 0.5f, settled, share, &item, switches, isTransparent});
    }
    std::sort(_solid.begin(), _solid.end(), [](const Chosen& a, const Chosen& b) { return a.depth < b.depth; });
    std::sort(_transparent.begin(), _transparent.end(),
              [](const Chosen& a, const Chosen& b) { return a.depth > b.depth; });
}

void MeshPainter::DrawSolid(std::uint32_t frame) {
    _current = nullptr;
    _isTwoSided = false;
    glEnable(GL_CULL_FACE);
    for (const Chosen& chosen : _solid) Draw(chosen, frame);

    // A step of land that appears has the very shape of the one that it lies on.
    glEnable(GL_BLEND);
    glDepthMask(GL_FALSE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(-1, -2);
    for (const Chosen& chosen : _laidOn) Draw(chosen, frame);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glEnable(GL_CULL_FACE);
}

void MeshPainter::DrawTransparent(std::uint32_t frame) {
    if (_transparent.empty()) return;
    _current = nullptr;
    _isTwoSided = false;
    glEnable(GL_CULL_FACE);
    for (const Chosen& chosen : _transparent) {
        glDepthMask(!chosen.isTransparent);  // what is solid but fades away hides its own back
        Draw(chosen, frame);
    }
    glDepthMask(GL_FALSE);
    glEnable(GL_CULL_FACE);
}

void MeshPainter::Draw(const Chosen& chosen, std::uint32_t frame) {
    static const NameId TintName = "_Color", OtherTintName = "_TintColor", Dissolve = "_Dissolve",
                        InnerRadius = "_innerRadius", OuterRadius = "_outerRadius", Density = "_baseDensity",
                        AlongShift = "_uvxShift", InnerShift = "_innerRadiusShift", OuterShift = "_outerRadiusShift",
                        NoiseShift = "_noiseTextureShift", Dither = "_DissolveDitherTexture";
    const MeshItem& item = *chosen.item;
    const Material& material = item.material ? *item.material : StandardMaterial;
    const Shader& shader = Get(chosen.switches);
    if (&shader != _current) {
        shader.program.Use();
        _current = &shader;
    }
    if (material.isTwoSided != _isTwoSided) {
        _isTwoSided = material.isTwoSided;
        _isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
    }

    SetUniform(shader.pose, item.pose);
    glm::mat3 pose(item.pose);  // the normals' turn, also right where the scale isn't even
    SetUniform(shader.turn, glm::mat3(Cross(pose[1], pose[2]), Cross(pose[2], pose[0]), Cross(pose[0], pose[1])));
    const Vector4* tint = FindMeshValue(item, material, TintName);
    if (!tint) tint = FindMeshValue(item, material, OtherTintName);
    Color color = material.color;
    if (tint) color = {color.r * tint->x, color.g * tint->y, color.b * tint->z, color.a * tint->w};
    SetUniform(shader.color, Vector4(PaintLight(color), chosen.share * (chosen.isTransparent ? color.a : 1)));
    Vector3 paint[3] = {PaintLight(material.paint1), PaintLight(material.paint2), PaintLight(material.paint3)};
    SetUniform(shader.paint, paint, 3);
    SetUniform(shader.pattern, Vector4(material.pattern.texture ? 1 / std::max(material.patternSize, 0.01f) : 0,
                                       material.isTwoSided, 0, 0));
    SetUniform(shader.mix, Vector4(material.isAdditive, chosen.settled, 0, 0));

    if (chosen.switches & Textured) {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(
            GL_TEXTURE_2D,
            _textures.Get((material.pattern.texture ? material.pattern.texture : material.texture).get(), frame));
    }
    if (chosen.switches & Dissolving) {
        auto pattern = ShaderGlobals::GetTexture(Dither);
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, pattern ? _textures.Get(pattern.get(), frame) : _noise);
        SetUniform(shader.dissolve, Vector4(GetMeshValue(item, material, Dissolve, 1), DitherSize, 0, 0));
    }
    if (chosen.switches & (Vapour | Grain)) {
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_2D, _noise);
    }
    if (chosen.switches & Vapour) {
        auto pair = [&](NameId name) {
            const Vector4* value = FindMeshValue(item, material, name);
            return value ? Vector2(*value) : Vector2(0);
        };
        SetUniform(shader.rings,
                   Vector4(GetMeshValue(item, material, InnerRadius, 0), GetMeshValue(item, material, OuterRadius, 1),
                           GetMeshValue(item, material, Density, 0), GetMeshValue(item, material, AlongShift, 0)));
        SetUniform(shader.shifts, Vector4(pair(InnerShift), pair(OuterShift)));
        SetUniform(shader.noiseShift, pair(NoiseShift));
    }

    _meshes.Bind(*item.mesh, frame);
    // A plain lies below all land. From afar, depth alone can't tell that, and the two would show in stripes.
    const bool isPlain = chosen.switches & Vast;
    if (isPlain) {
        glEnable(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(1, 16);
    }
    glDrawElements(GL_TRIANGLES, int(item.mesh->Indices().size()), GL_UNSIGNED_INT, nullptr);
    if (isPlain) glDisable(GL_POLYGON_OFFSET_FILL);
    ++drawCalls;
    triangles += item.mesh->TriangleCount();
}

}  // namespace Kite
