#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/NameId.h"
#include "engine/graphics/Texture.h"

namespace Kite {

/// Values for shaders by their exact names: "_Color", "_Dissolve" and the like.
/// A renderer carries one as its property block, a material as its own values.
class MaterialValues {
public:
    void Set(NameId name, float value) { Set(name, Vector4(value, 0, 0, 0)); }
    void Set(NameId name, const Vector4& value);
    void Set(NameId name, const Color& color) { Set(name, Vector4(color.r, color.g, color.b, color.a)); }
    void Remove(NameId name);
    void Clear() { _values.clear(); }

    /// None if the name was never set.
    const Vector4* Find(NameId name) const;
    Vector4 Get(NameId name, const Vector4& fallback = Vector4(0)) const;
    float GetFloat(NameId name, float fallback = 0) const;
    Color GetColor(NameId name, const Color& fallback = {}) const;
    bool IsEmpty() const { return _values.empty(); }

private:
    std::vector<std::pair<NameId, Vector4>> _values;
};

template <class T>
class Type;

/// A pattern painted from a few words: "Camouflage #5a6b4a #7d8c5f #3c4a35", or
/// Splinter, Digital, Stripes, with two to four colours.
struct SkinPattern {
    std::shared_ptr<const Texture> texture;
    static SkinPattern Parse(std::string_view text);
};

/// How a surface is drawn. In files:
///
///     <Material paint1="#5a6b4a" pattern="Camouflage sand olive earth" patternSize="9"/>
struct Material {
    enum class Shading {
        Lit,     // sun, sky and lamps on the mesh's colours
        Unlit,   // the colours as they are
        Vapour,  // thin mist in rings around z: the cone at the speed of sound and the like
        Shadow,  // darkens what lies behind: soft shadows under things
    };

    Shading shading = Shading::Lit;
    Color color;                        // multiplies all
    Color paint1{0.62f, 0.66f, 0.70f};  // of the parts that take a paint's colour
    Color paint2{0.42f, 0.46f, 0.51f};
    Color paint3{0.80f, 0.33f, 0.24f};
    std::shared_ptr<const Texture> texture;  // laid on by the mesh's own places in the picture
    SkinPattern pattern;                     // laid from above over what has the first paint, instead of a texture
    float patternSize = 8;                   // metres to a repeat
    bool isTransparent = false;              // drawn after the solid things, far ones first
    bool isAdditive = false;                 // adds its light to what lies behind
    bool isTwoSided = false;
    MaterialValues values;

    static void Describe(Type<Material>& type);
};

}  // namespace Kite
