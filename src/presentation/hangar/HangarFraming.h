#pragma once

#include "presentation/hangar/HangarController.h"

namespace Corvane::Falvora::Effects {

/// Fits the hangar to its aircraft, of which the largest is three times as wide as the smallest: the camera steps back
/// until it sees all of it, and the carts stand in an arc round its left side, so that it is behind each of them.
class HangarFraming : public Component {
public:
    static void Describe(Type<HangarFraming>& type);
    void Init(HangarController& hangar);

private:
    void OnAircraftLoaded(Unit& unit);
    void ArrangeCarts(const Aircraft& aircraft, Vector3 middle, float radius) const;

    Ref<SceneObject> _carts;    // their places are its children, from the nose to the tail
    float _cartSpacing = 3.6f;  // metres along the arc
    float _cartTurn = 20;       // degrees out of it
    float _cartClearance = 3;   // metres from the wing tip
    float _usualSize = 14;      // metres of length or span for which the camera's distances are authored
    float _following = 0.8f;    // 1: all look equally large; 0: the camera stays where it is
    HangarController* _hangar = nullptr;
};

}  // namespace Corvane::Falvora::Effects
