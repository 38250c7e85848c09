#include "units/aircraft/AircraftCosmeticsController.h"

#include "engine/graphics/MeshRenderer.h"

namespace Corvane::Falvora::Units {

void AircraftCosmeticsController::OnUnitInitialized(Units::Unit& unit) {
    _data = unit.AircraftData()->Profile();
    _dataHolder = unit.AircraftDataHolder();
    _data->OnUpdated.Subscribe(this, &AircraftCosmeticsController::ApplyCosmetics);
    ApplyCosmetics();
}

void AircraftCosmeticsController::ApplyCosmetics() {
    const auto* skin = _data->Cosmetics.Find(CosmeticsTypeMethods::GetSlotId(CosmeticsType::PlaneSkin));
    if (!skin || !*skin) {
        _currentSkin.clear();
        return SetSkinMaterial(_dataHolder->DefaultMaterial());
    }
    _currentSkin = (*skin)->ResourcesName();
    _skinManager->LoadSkin(_currentSkin, {this, [this, id = _currentSkin](const SkinManager::Skin& material) {
                                              // The player may have chosen another one since.
                                              if (material && id == _currentSkin) SetSkinMaterial(material);
                                          }});
}

void AircraftCosmeticsController::SetSkinMaterial(std::shared_ptr<const Material> material) {
    if (!_dataHolder) return;
    for (const Ref<MeshRenderer>& renderer : _dataHolder->BaseMeshRenderers())
        if (renderer) renderer->SetMaterial(material);
}

}  // namespace Corvane::Falvora::Units
