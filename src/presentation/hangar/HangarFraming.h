#pragma once

#include "presentation/hangar/HangarController.h"

namespace Corvane::Falvora::Effects {

/// Fits the hangar to its aircraft, of which the largest is three times as wide as the smallest: the camera steps back
/// until it sees all of it, and the carts line up beyond its left wing tip.
class HangarFraming : public Component {
public:
    static void Describe(Type<HangarFraming>& type);
    void Init(HangarController& hangar);

private:
    void OnAircraftLoaded(Unit& unit);

    Ref<SceneObject> _carts;
    float _cartClearance = 3;  // metres from the wing tip
    float _usualSize = 14;     // metres of length or span for which the camera's distances are authored
    float _following = 0.8f;   // 1: all look equally large; 0: the camera stays where it is
    HangarController* _hangar = nullptr;
};

}  // namespace Corvane::Falvora::Effects
