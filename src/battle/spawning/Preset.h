#pragma once

#include "battle/spawning/PresetInstantiator.h"
#include "units/UnitControlType.h"

namespace Corvane::Falvora::Battle {

enum class PresetType { Aircraft = 0, Structure = 1, Mothership = 2 };

/// Stands for a unit while a map is being laid out. It is gone when the battle begins.
class Preset : public Component {
public:
    void Init(PresetInstantiator& presetInstantiator) { presetInstantiator.RegisterPreset(*this); }

    int Key = 0;  // of the item
    UnitControlType ControlType = UnitControlType::Menu;
    Battle::PresetType PresetType = Battle::PresetType::Aircraft;
    int TeamId = 0;

    static void Describe(Type<Preset>& type) {
        type.Fields<&Preset::Key, &Preset::ControlType, &Preset::PresetType, &Preset::TeamId>();
    }
};

}  // namespace Corvane::Falvora::Battle
