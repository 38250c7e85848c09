#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "presentation/hangar/HangarCartSlot.h"
#include "presentation/hangar/HangarController.h"

namespace Corvane::Falvora::Effects {

/// Keeps the carts at the places below it in step with the weapons of the aircraft in the hangar.
class HangarCartSystem : public Component {
public:
    static void Describe(Type<HangarCartSystem>& type) { type.Fields<&HangarCartSystem::_cartReference>(); }
    void Init(HangarController& hangar) { _hangar = &hangar; }

    void UpdateCarts();
    void RemoveCarts();
    std::vector<HangarCartSlot*> GetCartWithSlot(std::string_view slotId) const;
    /// Holds for carts that come later, too.
    void SetCartsHidden(bool hidden);

    void OnCreate() override;

private:
    void OnAircraftLoaded(Unit& unit);
    void OnDestroyingAircraft(Unit& unit);

    std::vector<Ref<HangarCartSlot>> _cartSlots;
    std::shared_ptr<Template> _cartReference;
    HangarController* _hangar = nullptr;
    Ref<Unit> _currentUnit;
    bool _cartsHidden = true;
};

}  // namespace Corvane::Falvora::Effects
