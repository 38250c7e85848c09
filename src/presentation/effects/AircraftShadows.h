#pragma once

#include <memory>

#include "battle/BattleUnitsHolder.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Shapes.h"
#include "engine/scene/Layers.h"

namespace Corvane::Falvora::Effects {

/// Lays a soft shadow on land and sea under every aircraft that flies low: it tells how near the ground is.
class AircraftShadows : public VisibleComponent {
public:
    using Base = VisibleComponent;
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnCreate() override;
    void Show(Frame& frame) override;
    static void Describe(Type<AircraftShadows>& type);

private:
    static constexpr std::size_t Shades = 16;

    void AddShadow(const SceneObject& aircraft, Frame& frame) const;

    std::shared_ptr<const Mesh> _shape;  // lies flat, nose forward
    float _darkness = 0.42f;
    float _reach = 450;                       // from the aircraft, where it has faded away
    std::array<Material, Shades> _materials;  // from dark to faint
    Layers::Mask _ground = 0;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::Effects
