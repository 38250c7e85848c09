#include "engine/graphics/Shapes.h"

#include <functional>

#include <glm/ext/matrix_transform.hpp>

#include "engine/graphics/Colors.h"

namespace Kite {

ModelColor ModelColor::Parse(std::string_view text) {
    if (text.size() == 6 && text.starts_with("paint") && text[5] >= '1' && text[5] <= '3') return {{}, text[5] - '0'};
    auto color = ParseModelColor(text);
    if (!color)
        throw ArgumentError("\"" + std::string(text) + "\" should be #RRGGBB, paint1 to paint3, or a palette's colour");
    return {*color, 0};
}

void MeshPart::Describe(Type<MeshPart>& type) {
    type.Fields<&MeshPart::color, &MeshPart::gloss, &MeshPart::glow, &MeshPart::at, &MeshPart::turn, &MeshPart::scale,
                &MeshPart::mirror, &MeshPart::copies, &MeshPart::step>();
}
void BoxPart::Describe(Type<BoxPart>& type) {
    type.Fields<&BoxPart::size, &BoxPart::top>();
}
void SpherePart::Describe(Type<SpherePart>& type) {
    type.Fields<&SpherePart::radius, &SpherePart::sides>();
}
void RoundPart::Describe(Type<RoundPart>& type) {
    type.Fields<&RoundPart::points, &RoundPart::sides>();
}
void HullPart::Section::Describe(Type<Section>& type) {
    type.Fields<&Section::z, &Section::width, &Section::height, &Section::y, &Section::squareness>();
}
void HullPart::Describe(Type<HullPart>& type) {
    type.Field<&HullPart::sections>("Section");
    type.Fields<&HullPart::sides>();
}
void WingPart::Describe(Type<WingPart>& type) {
    type.Fields<&WingPart::span, &WingPart::rootChord, &WingPart::tipChord, &WingPart::sweep, &WingPart::rise,
                &WingPart::thickness>();
}
void PlatePart::Describe(Type<PlatePart>& type) {
    type.Fields<&PlatePart::outline, &PlatePart::thickness>();
}
void GroundPart::Describe(Type<GroundPart>& type) {
    type.Fields<&GroundPart::size>();
}

/// Places a part, its row and its mirror image, and lets `add` build each.
static void AddMeshPart(MeshBuilder& builder, const MeshPart& part, const std::function<void(const Surface&)>& add) {
    Surface surface{part.color.color, part.color.paint, part.gloss, part.glow};
    constexpr int MostCopies = 200;
    for (int copy = 0; copy < std::clamp(part.copies, 1, MostCopies); ++copy) {
        builder.Place(part.at + part.step * float(copy), part.turn, part.scale);
        Matrix4 pose = builder.Pose();
        add(surface);
        if (!part.mirror) continue;
        builder.Place(glm::scale(Matrix4(1), Vector3(-1, 1, 1)) * pose);
        add(surface);
    }
}

std::shared_ptr<Mesh> Shapes::BuildMesh() const {
    MeshBuilder builder;
    for (const BoxPart& part : boxes) {
        AddMeshPart(builder, part, [&](const Surface& surface) {
            Matrix4 pose = builder.Pose();
            builder.Place(glm::translate(pose, Vector3(0, -part.size.y / 2, 0)));
            builder.Block(part.size, part.top, surface);
        });
    }
    for (const SpherePart& part : spheres) {
        AddMeshPart(builder, part, [&](const Surface& surface) { builder.Sphere(part.radius, part.sides, surface); });
    }
    for (const RoundPart& part : rounds) {
        AddMeshPart(builder, part, [&](const Surface& surface) { builder.Revolve(part.points, part.sides, surface); });
    }
    for (const HullPart& part : hulls) {
        std::vector<MeshBuilder::Section> sections(part.sections.begin(), part.sections.end());
        AddMeshPart(builder, part, [&](const Surface& surface) { builder.Loft(sections, part.sides, surface); });
    }
    for (const WingPart& part : wings) {
        MeshBuilder::WingShape shape{part.span, part.rootChord, part.tipChord, part.sweep, part.rise, part.thickness};
        AddMeshPart(builder, part, [&](const Surface& surface) { builder.Wing(shape, surface); });
    }
    for (const PlatePart& part : plates) {
        AddMeshPart(builder, part,
                    [&](const Surface& surface) { builder.Plate(part.outline, part.thickness, surface); });
    }
    for (const GroundPart& part : grounds) {
        AddMeshPart(builder, part, [&](const Surface& surface) { builder.Ground(part.size, surface); });
    }
    return builder.IsEmpty() ? nullptr : builder.Build();
}

std::shared_ptr<Mesh> AssetKind<Mesh>::Read(const AssetFile& file) {
    Shapes shapes;
    ReadRecord(TypeOf<Shapes>(), &shapes, file);
    try {
        return shapes.BuildMesh();
    } catch (const ArgumentError& error) {
        file.Fail(error.what());
    }
}

}  // namespace Kite
