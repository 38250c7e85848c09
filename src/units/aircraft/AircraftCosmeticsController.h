#pragma once

#include "core/SkinManager.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Puts the item's skin on an aircraft, and another one as soon as the player chooses it.
class AircraftCosmeticsController : public UnitController {
public:
    using Base = UnitController;

    void Init(SkinManager& skinManager) { _skinManager = &skinManager; }
    /// Worn until the item changes.
    void SetSkinMaterial(std::shared_ptr<const Material> material);

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void ApplyCosmetics();

    std::shared_ptr<Model::Aircraft> _data;
    Ref<AircraftDollDataHolder> _dataHolder;
    SkinManager* _skinManager = nullptr;
    std::string _currentSkin;  // worn or on its way; empty for none
};

}  // namespace Corvane::Falvora::Units
