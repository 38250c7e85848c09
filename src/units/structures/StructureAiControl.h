#pragma once

#include "battle/TargetsManager.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// The gunner of air defence, or of a gun or launcher on a mothership. He keeps the barrel on the nearest enemy and
/// holds the trigger while the weapon has a target. The kinds differ in the trigger and in where the weapon comes from.
/// Each client has one for each weapon, so that all see it turn and fire. Only the master's hits anybody, and only he
/// launches missiles, which the others get from him.
class StructureAiControl : public UnitController {
public:
    using Base = UnitController;

    void Init(TargetsManager& targetsManager) { _targetsManager = &targetsManager; }

    void EnterParts(UnitParts& parts) override { parts.StructureAiControl = this; }
    void OnStep() override;
    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;
    /// Selects the unit's own item as its weapon.
    virtual void SetupWeaponController() {}
    StatusData& Status() const { return Unit()->Data()->Status(); }

private:
    Ref<StructureDollDataHolder> _dataHolder;
    Ref<Target> _aimTo;
    TargetsManager* _targetsManager = nullptr;
};

class AirDefenceCannonAiControl : public StructureAiControl {
public:
    using Base = StructureAiControl;

protected:
    void SetupWeaponController() override { Status().SetPrimaryWeapon(Unit()->AirDefenceData()->Constant()); }
};

class AirDefenceMissileAiControl : public StructureAiControl {
public:
    using Base = StructureAiControl;

protected:
    void SetupWeaponController() override { Status().SetSecondaryWeapon(Unit()->AirDefenceData()->Constant()); }
};

class MothershipCannonAiControl : public StructureAiControl {
public:
    using Base = StructureAiControl;

protected:
    void SetupWeaponController() override { Status().SetPrimaryWeapon(Unit()->StructureData()->Constant()); }
};

class MothershipMissileAiControl : public StructureAiControl {
public:
    using Base = StructureAiControl;

protected:
    void SetupWeaponController() override { Status().SetSecondaryWeapon(Unit()->StructureData()->Constant()); }
};

}  // namespace Corvane::Falvora::Units
