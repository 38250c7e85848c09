#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Frame.h"
#include "engine/graphics/Texture.h"

namespace Kite {

class Window;

/// Draws frames into a window and into render textures. It keeps its own copies
/// of meshes and pictures, and forgets those that weren't drawn for a while.
///
/// Global shader values that it heeds (see ShaderGlobals.h):
/// - "TONEMAP_LUT3D" with "_lut3D": the colour table for the finished picture
/// - "USE_FOG" or "USE_FOG_SIMPLE" with "_FogMainColor" and "_FogMainParms": the
///   scene's fog in place of the distance fog; "FOG_INSCATTERING" with
///   "_InscatteringColor" and "_InscatteringParams": its glow around the sun
/// - "USE_FOG" with "_FogCubemap" and "_FogCubemapParms": a panorama that tints the fog
/// - "GRADIENT_FOG_XY" or "GRADIENT_FOG_ZY" with "_FogColor0" to "_FogColor3": tints of the fog, low
///   at both ends of that axis and then high; "_FogDistance" has those ends, and the two heights
/// - "SKYBOX_CUBEMAP" with "_SkyboxCubemap" (a panorama), else "_SkyboxTexTop" and
///   "_SkyboxTexBottom" (the sky's halves from the middle outwards)
/// - "USE_EFFECT_THUNDERSTORM" with the "_Lightning..." values
/// - "MATERIAL_DISSOLVE" with "_DissolveDitherTexture", and "_Dissolve" of each renderer
/// - "_lightCoord" with "_lightColor", and "MATERIAL_DIFFUSE_SPECULAR_ADD" with
///   "_PointLightDir" and "_PointLightColor": further lamps
/// Of material values: "_Color" or "_TintColor", "_Grain" for land, and for vapour "_innerRadius", "_outerRadius",
/// "_innerRadiusShift", "_outerRadiusShift", "_noiseTextureShift", "_uvxShift" and "_baseDensity".
class Renderer {
public:
    explicit Renderer(Window& window);
    ~Renderer();

    /// Draws everything; the window shows it after `Window::Swap`.
    void Draw(const Frame& frame);

    /// Builds what would otherwise make the first picture late.
    void WarmUp();

    /// What a camera has drawn into it; empty if none has yet.
    std::unique_ptr<Texture> ReadPicture(const RenderTexture& texture);

    /// What the graphics card says of itself.
    struct Card {
        std::string name;
        int shaderLevel = 0;  // ten times the language's version: 30 for 3.0
        int maxTextureSize = 0;
        int maxCubemapSize = 0;
        int memory = 0;  // megabytes; 0 if its driver doesn't tell
    };
    const Card& GetCard() const;

    /// Of the last frame.
    struct Figures {
        int drawCalls = 0;
        int triangles = 0;
        int sprites = 0;
    };
    const Figures& LastFigures() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

}  // namespace Kite
