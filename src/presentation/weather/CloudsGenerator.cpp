/*
 * Scatters flat clouds in rows over an area, where the height map allows them, then moves and
 * fades them from frame to frame. OnStart creates them as children of this object and collects
 * their renderers; OnFrame moves just the parent and tints the renderers by the camera's height.
 * The fade measures from CloudAltitude, so the parent's height must not change after the start.
 */
#include "presentation/weather/CloudsGenerator.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects {

static constexpr float CloudAltitude = 150;

void CloudsGenerator::Describe(Type<CloudsGenerator>& type) {
    using Self = CloudsGenerator;
    type.Fields<&Self::Density, &Self::Prefabs, &Self::StartPos, &Self::EndPos, &Self::HeightMap>();
}

void CloudsGenerator::OnStart() {
    constexpr float LeastCover = 0.75f;
    constexpr std::uint64_t Seed = 1;
    // With a Density of 0 the steps would be 0 and the loops below would not end.
    if (!HeightMap || Density <= 0) return Log::Error(Object().Name() + " needs a height map and a density above 0");

    // The fixed seed gives the same sequence in each run. An additional draw inside the loops
    // would shift the clouds that come after it.
    Random random(Seed);
    int count = 0;
    for (float z = StartPos.z; z < EndPos.z;) {
        z += random.Range(0.5f * Density, 1.5f * Density);
        for (float x = StartPos.x; x < EndPos.x;) {
            // With Density 2 the steps along a row are 0.4 to 10 and those between rows 1 to 3, so
            // a larger Density means fewer clouds.
            x += random.Range(Density / 5, 5 * Density);
            const Color cover = CoverAt(x, z);
            if (cover.g < LeastCover) continue;
            AddCloud(*random.Element(Prefabs), x, z, cover.b);
            ++count;
        }
    }
    Log::Information("Clouds: " + std::to_string(count));
}

Color CloudsGenerator::CoverAt(float x, float z) const {
    const Vector3 area = EndPos - StartPos;
    return HeightMap->Pixel(int(x * float(HeightMap->Width()) / area.x), int(z * float(HeightMap->Height()) / area.z));
}

void CloudsGenerator::AddCloud(const Template& prefab, float x, float z, float size) {
    constexpr float Widest = 200, Thickness = 10;
    SceneObject& cloud = GetWorld().Instantiate(prefab, {.parent = &Object(), .world = Pose{{x, CloudAltitude, z}}});
    cloud.SetLocalScale({Widest * size, Thickness, Widest * size});
    for (MeshRenderer* veil : cloud.GetAllBelow<MeshRenderer>()) _veils.push_back(veil);
}

void CloudsGenerator::OnFrame() {
    constexpr float WindSpeed = 100;
    Object().SetPosition(Object().Position() - Axis::Forward * WindSpeed * Time::Delta());
    FadeAtTheirHeight();
}

/// They are flat: seen from the side each would be a thin line.
void CloudsGenerator::FadeAtTheirHeight() {
    constexpr float Hidden = 20, Whole = 180;  // metres above or below them
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const float away = std::abs(camera->Object().Position().y - CloudAltitude);
    // A camera at a height of 250 is 100 away: (100 - 20) / 160 = 0.5.
    const float opacity = InverseLerp(Hidden, Whole, away);
    // Spares setting the tint on all the renderers while the opacity stays the same.
    if (std::exchange(_opacity, opacity) == opacity) return;
    static const NameId Tint = "_Color";
    for (auto& veil : _veils) veil->properties.Set(Tint, Color{1, 1, 1, opacity});
}

}  // namespace Corvane::Falvora::Effects
