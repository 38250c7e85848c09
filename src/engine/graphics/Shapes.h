#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/MeshBuilder.h"
#include "engine/scene/Assets.h"

namespace Kite {

/// A colour of the common palette ("steel"), a free one ("#8f9ba8"), or "paint1"
/// to "paint3", which the material decides.
struct ModelColor {
    Color color{0.56f, 0.61f, 0.66f};
    int paint = 0;
    static ModelColor Parse(std::string_view text);
};

/// What all parts of a written model have.
struct MeshPart {
    ModelColor color;
    float gloss = 0.2f, glow = 0;
    Vector3 at{0}, turn{0}, scale{1};  // turn: degrees of pitch, yaw and roll
    bool mirror = false;               // once more on the other side of x = 0
    int copies = 1;                    // in a row, each a `step` further
    Vector3 step{0};
    static void Describe(Type<MeshPart>& type);
};

struct BoxPart : MeshPart {
    using Base = MeshPart;
    Vector3 size{1};
    Vector2 top{1};  // how much of x and z is left at the top
    static void Describe(Type<BoxPart>& type);
};
struct SpherePart : MeshPart {
    using Base = MeshPart;
    float radius = 0.5f;
    int sides = 10;
    static void Describe(Type<SpherePart>& type);
};
/// Along z; `points` are (z, radius) in growing z.
struct RoundPart : MeshPart {
    using Base = MeshPart;
    std::vector<Vector2> points;
    int sides = 10;
    static void Describe(Type<RoundPart>& type);
};
struct HullPart : MeshPart {
    using Base = MeshPart;
    struct Section : MeshBuilder::Section {
        static void Describe(Type<Section>& type);
    };
    std::vector<Section> sections;  // in growing z
    int sides = 12;
    static void Describe(Type<HullPart>& type);
};
struct WingPart : MeshPart {
    using Base = MeshPart;
    float span = 5, rootChord = 3, tipChord = 1, sweep = 1, rise = 0, thickness = 0.08f;
    static void Describe(Type<WingPart>& type);
};
/// `outline` is (x, z), clockwise as seen from above.
struct PlatePart : MeshPart {
    using Base = MeshPart;
    std::vector<Vector2> outline;
    float thickness = 0.1f;
    static void Describe(Type<PlatePart>& type);
};
struct GroundPart : MeshPart {
    using Base = MeshPart;
    Vector2 size{1};
    static void Describe(Type<GroundPart>& type);
};

/// A model written down as simple shapes, in a `MeshRenderer` or in a file of its own:
///
///     <Shapes>
///         <Hull color="paint1">
///             <Section z="-6" width="1.2" height="1.1"/>
///             <Section z="7" width="0.1" height="0.1" y="-0.1"/>
///         </Hull>
///         <Wing at="0.8 0 2" span="4.5" sweep="3.4" mirror="true" color="paint1"/>
///         <Round at="0 0 -6" points="-1 0.4, 0 0.5" color="iron"/>
///     </Shapes>
struct Shapes {
    std::vector<BoxPart> boxes;
    std::vector<SpherePart> spheres;
    std::vector<RoundPart> rounds;
    std::vector<HullPart> hulls;
    std::vector<WingPart> wings;
    std::vector<PlatePart> plates;
    std::vector<GroundPart> grounds;

    /// None if nothing is written down.
    std::shared_ptr<Mesh> BuildMesh() const;

    static void Describe(Type<Shapes>& type) { DescribeParts(type); }

protected:
    /// For whoever takes these shapes among its own fields.
    template <class T>
    static void DescribeParts(Type<T>& type) {
        type.template Field<&T::boxes>("Box");
        type.template Field<&T::spheres>("Sphere");
        type.template Field<&T::rounds>("Round");
        type.template Field<&T::hulls>("Hull");
        type.template Field<&T::wings>("Wing");
        type.template Field<&T::plates>("Plate");
        type.template Field<&T::grounds>("Ground");
    }
};

template <>
struct AssetKind<Mesh> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<Mesh> Read(const AssetFile& file);
};

}  // namespace Kite
