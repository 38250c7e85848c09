#include "engine/graphics/Renderer.h"

#include <GLES3/gl3.h>

#include <SDL.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <optional>
#include <unordered_map>

#include <glm/ext/matrix_clip_space.hpp>

#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/gl/Backdrop.h"
#include "engine/graphics/gl/CanvasPainter.h"
#include "engine/graphics/gl/Finisher.h"
#include "engine/graphics/gl/MeshPainter.h"
#include "engine/graphics/gl/SceneLight.h"
#include "engine/graphics/gl/SpritePainter.h"
#include "engine/graphics/gl/Stores.h"

namespace Kite {

/// In megabytes, of the largest card whose driver tells the system. The drawing interface has no way to ask.
static int ReadCardMemory() {
    std::int64_t most = 0;
    std::error_code error;
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/drm", error)) {
        std::ifstream file(card.path() / "device/mem_info_vram_total");
        if (std::int64_t bytes = 0; file >> bytes) most = std::max(most, bytes);
    }
    return int(most >> 20);
}

struct Renderer::Parts {
    explicit Parts(Window& window)
        : window(window), meshes(textures, meshStore, backdrop.Noise()), sceneBuffer(MakeGlBuffer()) {
        glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &card.maxTextureSize);
        glGetIntegerv(GL_MAX_CUBE_MAP_TEXTURE_SIZE, &card.maxCubemapSize);
        card.shaderLevel = 30;  // what the shaders are written for
        if (auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER))) card.name = name;
        isSoftware = card.name.find("llvmpipe") != std::string::npos;
        card.memory = isSoftware ? SDL_GetSystemRAM() : ReadCardMemory();
        SetScene({});  // every shader has it, and canvases are drawn before there is a camera
    }

    Window& window;
    TextureStore textures;
    MeshStore meshStore;
    Backdrop backdrop{textures};
    MeshPainter meshes;
    SpritePainter sprites;
    CanvasPainter canvases;
    Finisher finisher;
    GlBuffer sceneBuffer;

    std::optional<DrawTarget> screenTarget;  // the screen's cameras draw here first
    std::optional<PictureTarget> screenPicture;
    std::unordered_map<std::uint64_t, DrawTarget> sideTargets;  // by width and height, for render textures

    struct Flare {
        GlQuery query;
        bool isAsked = false;
        bool isSeen = false;
        float brightness = 0;  // follows what is seen, so that it fades
        std::uint32_t lastUsed = 0;
    };
    std::unordered_map<std::uint64_t, Flare> flares;
    struct Glare {
        const FlareItem* item;
        Vector2 place;
        float light, scale;
    };
    std::vector<Glare> glares;  // of one view

    Card card;
    int mostSamples = 0;
    bool isSoftware = false;
    std::uint32_t frameNumber = 0;
    Figures figures;

    /// Graphics cards smooth edges for little, at two or four samples a pixel. In software
    /// that doubles the work, so there the finished picture is smoothed instead.
    int Samples() const { return isSoftware ? 0 : std::min(mostSamples, std::max(Quality::Level(), 1) * 2); }
    bool SmoothsFinished() const { return isSoftware && Quality::Level() > 0; }
    void SetScene(const SceneBlock& scene);
    void DrawView(const Frame& frame, const ViewItem& view, unsigned target, int width, int height);
    void DrawScreen(const Frame& frame);
    void DrawIntoTexture(const Frame& frame, const ViewItem& view);
    void DrawFlares(const Frame& frame, const ViewItem& view, const Matrix4& viewProjection, float seconds);
    void LookFor(Flare& flare, const Vector3& place, float aspect);
    void AddGlare(const Glare& glare, float aspect);
};

Renderer::Renderer(Window& window) : _parts(std::make_unique<Parts>(window)) {}
Renderer::~Renderer() = default;

const Renderer::Figures& Renderer::LastFigures() const {
    return _parts->figures;
}

const Renderer::Card& Renderer::GetCard() const {
    return _parts->card;
}

void Renderer::WarmUp() {
    _parts->meshes.WarmUp();
}

void Renderer::Draw(const Frame& frame) {
    Parts& parts = *_parts;
    ++parts.frameNumber;
    parts.figures = {};
    parts.meshes.drawCalls = parts.meshes.triangles = 0;

    for (const ViewItem& view : frame.views) {
        if (view.target) parts.DrawIntoTexture(frame, view);
    }
    parts.DrawScreen(frame);
    parts.figures.drawCalls += parts.meshes.drawCalls;
    parts.figures.triangles = parts.meshes.triangles;

    constexpr std::uint32_t FramesBetweenTidying = 64;
    if (parts.frameNumber % FramesBetweenTidying) return;
    parts.textures.ForgetUnused(parts.frameNumber);
    parts.meshStore.ForgetUnused(parts.frameNumber);
    std::erase_if(parts.flares,
                  [&](const auto& entry) { return parts.frameNumber - entry.second.lastUsed > FramesUntilForgotten; });
}

void Renderer::Parts::DrawScreen(const Frame& frame) {
    static const NameId UseTable = "TONEMAP_LUT3D", TableName = "_lut3D";
    int width = window.Width(), height = window.Height();
    if (width < 1 || height < 1) return;

    const PostProcessSettings* post = nullptr;
    bool hasViews = false;
    for (const ViewItem& view : frame.views) {
        if (view.target) continue;
        hasViews = true;
        if (view.post) post = view.post;
    }
    auto table = ShaderGlobals::HasKeyword(UseTable) ? ShaderGlobals::GetTexture3D(TableName) : nullptr;

    bool isClean = false;  // masks leave the stencil as they find it
    if (hasViews) {
        bool isDirect = Samples() == 0 && !SmoothsFinished() && !post && !table;
        if (!isDirect && (!screenTarget || screenTarget->Width() != width || screenTarget->Height() != height ||
                          screenTarget->Samples() != Samples())) {
            screenTarget.emplace(width, height, Samples());
            screenPicture.emplace(width, height);
        }
        unsigned target = isDirect ? 0 : screenTarget->Id();
        for (const ViewItem& view : frame.views) {
            if (!view.target) DrawView(frame, view, target, width, height);
        }
        isClean = isDirect;
        if (!isDirect) {
            glBindFramebuffer(GL_READ_FRAMEBUFFER, screenTarget->Id());
            constexpr GLenum Depth = GL_DEPTH_STENCIL_ATTACHMENT;  // a card with tiles never writes it out
            glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &Depth);
            glBindFramebuffer(GL_DRAW_FRAMEBUFFER, screenPicture->Id());
            glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
            if (isSoftware) glFlush();
            unsigned tableId = table ? textures.Get(*table, frameNumber) : 0;
            finisher.Finish(*screenPicture, 0, post, tableId, table ? table->Size() : 0, SmoothsFinished());
        }
    }

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    if (!hasViews) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (!isClean) glClear(GL_STENCIL_BUFFER_BIT);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Matrix4 pixels = glm::ortho(0.0f, float(width), 0.0f, float(height));
    for (const DrawList2D* canvas : frame.canvases) {
        if (!canvas->isInWorld)
            figures.drawCalls += canvases.Draw(*canvas, pixels * canvas->transform, textures, frameNumber);
    }
}

void Renderer::Parts::DrawIntoTexture(const Frame& frame, const ViewItem& view) {
    int width = view.target->Width(), height = view.target->Height(), samples = Samples();
    std::uint64_t key = std::uint64_t(width) << 32 | std::uint64_t(height);
    auto found = sideTargets.find(key);
    if (found != sideTargets.end() && found->second.Samples() != samples) {
        sideTargets.erase(found);
        found = sideTargets.end();
    }
    if (found == sideTargets.end()) found = sideTargets.emplace(key, DrawTarget(width, height, samples)).first;

    const PictureTarget& picture = textures.Target(*view.target, frameNumber);
    DrawView(frame, view, found->second.Id(), width, height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, found->second.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, picture.Id());
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Renderer::Parts::SetScene(const SceneBlock& scene) {
    glBindBuffer(GL_UNIFORM_BUFFER, sceneBuffer.Id());
    glBufferData(GL_UNIFORM_BUFFER, sizeof scene, &scene, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, sceneBuffer.Id());
}

void Renderer::Parts::DrawView(const Frame& frame, const ViewItem& view, unsigned target, int width, int height) {
    // A texture's first row is its uppermost, so a picture for one is drawn upside down.
    bool isFlipped = view.target != nullptr;
    Matrix4 projection = view.camera.Projection();
    if (isFlipped) {
        for (int column = 0; column < 4; ++column) projection[column][1] *= -1;
    }
    Matrix4 viewProjection = projection * view.camera.View();
    SceneBlock scene = DescribeScene(frame, view, viewProjection);
    SetScene(scene);

    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, width, height);
    glFrontFace(isFlipped ? GL_CCW : GL_CW);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    bool hasSky = view.background == ViewItem::Background::Sky && frame.surroundings.hasSky;
    unsigned clear = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    if (view.background == ViewItem::Background::Color || (view.background == ViewItem::Background::Sky && !hasSky)) {
        const Color& color = view.backgroundColor;
        glClearColor(color.r, color.g, color.b, color.a);
        clear |= GL_COLOR_BUFFER_BIT;
    }
    glClear(clear);

    meshes.Choose(frame, view, scene);
    meshes.DrawSolid(frameNumber);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    if (hasSky) backdrop.DrawSky(frame, view, isFlipped, frameNumber);
    if (isSoftware) glFlush();  // a card with tiles would store them all here, and load them again

    glEnable(GL_BLEND);
    for (const WaterItem& water : frame.waters) {
        if (view.layers >> water.layer & 1) {
            glDepthMask(GL_TRUE);  // what lies in the water is hidden by it
            backdrop.DrawWater(frame, view, water);
            glDepthMask(GL_FALSE);
        }
    }
    meshes.DrawTransparent(frameNumber);
    glDisable(GL_CULL_FACE);
    figures.sprites += sprites.DrawScene(frame, view, scene);
    for (const DrawList2D* canvas : frame.canvases) {
        if (canvas->isInWorld)
            figures.drawCalls += canvases.Draw(*canvas, viewProjection * canvas->transform, textures, frameNumber);
    }
    if (!isFlipped && !frame.flares.empty()) DrawFlares(frame, view, viewProjection, frame.seconds);
    glDepthMask(GL_TRUE);
}

void Renderer::Parts::DrawFlares(const Frame& frame, const ViewItem& view, const Matrix4& viewProjection,
                                 float seconds) {
    constexpr float Edge = 1.15f, FadeSpeed = 8;
    constexpr float WholeWithin = 150;  // metres; a decoy kilometres away is no second sun
    glDisable(GL_DEPTH_TEST);
    glares.clear();
    for (const FlareItem& item : frame.flares) {
        if (!(view.layers >> item.layer & 1) || item.brightness <= 0) continue;
        Vector4 seen = viewProjection * Vector4(item.position, item.isFarAway ? 0 : 1);
        if (seen.w <= 0) continue;
        Vector3 place = Vector3(seen) / seen.w;
        if (std::fabs(place.x) > Edge || std::fabs(place.y) > Edge) continue;

        Flare& flare = flares[item.id];
        flare.lastUsed = frameNumber;
        LookFor(flare, {Vector2(place), item.isFarAway ? 0.99999f : place.z - 0.0001f}, view.camera.aspect);
        flare.brightness = MoveTowards(flare.brightness, flare.isSeen, std::max(seconds, 0.0f) * FadeSpeed);

        const float light =
            flare.brightness * item.brightness * Clamp01((Edge - std::max(std::fabs(place.x), std::fabs(place.y))) * 4);
        const float nearness = item.isFarAway ? 1 : std::sqrt(std::min(1.0f, WholeWithin / seen.w));
        if (light > 0.01f) glares.push_back({&item, Vector2(place), light, item.scale * nearness});
    }
    // Only now, or the questions about the lights would swallow the glare of those before them.
    for (const Glare& glare : glares) AddGlare(glare, view.camera.aspect);
    sprites.DrawSpots();
    glEnable(GL_DEPTH_TEST);
}

/// Whether anything stands before the light, the card tells some frames later.
void Renderer::Parts::LookFor(Flare& flare, const Vector3& place, float aspect) {
    constexpr float ProbeSize = 0.006f;
    if (!flare.query) flare.query = MakeGlQuery();
    if (flare.isAsked) {
        unsigned isReady = 0, isSeen = 0;
        glGetQueryObjectuiv(flare.query.Id(), GL_QUERY_RESULT_AVAILABLE, &isReady);
        if (!isReady) return;
        glGetQueryObjectuiv(flare.query.Id(), GL_QUERY_RESULT, &isSeen);
        flare.isSeen = isSeen;
    }
    sprites.AddSpot(Vector2(place), Vector2(ProbeSize / aspect, ProbeSize), 0, SpriteShape::Disc, {0, 0, 0, 0},
                    place.z);
    glEnable(GL_DEPTH_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glBeginQuery(GL_ANY_SAMPLES_PASSED, flare.query.Id());
    sprites.DrawSpots();
    glEndQuery(GL_ANY_SAMPLES_PASSED);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    flare.isAsked = true;
}

void Renderer::Parts::AddGlare(const Glare& glare, float aspect) {
    const auto spot = [&](float along, float size, SpriteShape shape, const Color& tint, float strength) {
        strength *= glare.light;
        size *= glare.scale;
        const Color& color = glare.item->color;
        sprites.AddSpot(glare.place * along, Vector2(size / aspect, size), 0, shape,
                        {color.r * tint.r * strength, color.g * tint.g * strength, color.b * tint.b * strength, 1});
    };
    spot(1, 0.55f, SpriteShape::Soft, {1, 0.96f, 0.88f}, 0.20f);
    spot(1, 0.30f, SpriteShape::Star, {1, 1, 1}, 0.5f);
    if (!glare.item->isFarAway) return;
    // mirrored between the lens's glasses
    spot(0.55f, 0.05f, SpriteShape::Disc, {0.5f, 0.8f, 1}, 0.07f);
    spot(0.25f, 0.09f, SpriteShape::Disc, {0.6f, 1, 0.7f}, 0.05f);
    spot(-0.30f, 0.06f, SpriteShape::Disc, {1, 0.8f, 0.5f}, 0.07f);
    spot(-0.55f, 0.15f, SpriteShape::Ring, {0.7f, 0.8f, 1}, 0.07f);
    spot(-0.95f, 0.22f, SpriteShape::Disc, {0.6f, 0.7f, 1}, 0.035f);
}

std::unique_ptr<Texture> Renderer::ReadPicture(const RenderTexture& texture) {
    auto picture = std::make_unique<Texture>(texture.Width(), texture.Height());
    if (const PictureTarget* target = _parts->textures.FindTarget(texture)) {
        glBindFramebuffer(GL_FRAMEBUFFER, target->Id());
        glReadPixels(0, 0, texture.Width(), texture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture->Pixels().data());
    }
    return picture;
}

}  // namespace Kite
