#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Picture.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora::Effects {

/// Strews low clouds over an area when the scene starts, the same for every player, and drives them before the wind.
class CloudsGenerator : public Component {
public:
    float Density = 2;  // metres from row to row, about
    std::vector<std::shared_ptr<Template>> Prefabs;
    Vector3 StartPos{0}, EndPos{100, 0, 100};
    /// Laid over the area. Green says where there may be clouds, blue how large they are.
    std::shared_ptr<Texture> HeightMap;

    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<CloudsGenerator>& type);

private:
    Color CoverAt(float x, float z) const;
    void AddCloud(const Template& prefab, float x, float z, float size);
    void FadeAtTheirHeight();

    std::vector<Ref<MeshRenderer>> _veils;
    float _opacity = 1;
};

/// Marks the object that holds a map's clouds.
class CloudsManager : public Component {};

}  // namespace Corvane::Falvora::Effects
