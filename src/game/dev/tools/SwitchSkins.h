#pragma once

#include "engine/graphics/Material.h"
#include "units/aircraft/AircraftCosmeticsController.h"

namespace Corvane::Falvora {

/// Stages a shot: K gives the aircraft that carries this the next skin of a list.
class SwitchSkins : public Component {
public:
    static void Describe(Type<SwitchSkins>& type) { type.Fields<&SwitchSkins::_materials>(); }

    void SetMaterials(std::vector<std::shared_ptr<const Material>> materials) { _materials = std::move(materials); }

    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<std::shared_ptr<const Material>> _materials;
    Ref<AircraftCosmeticsController> _cosmetics;
    std::size_t _index = 0;
};

}  // namespace Corvane::Falvora
