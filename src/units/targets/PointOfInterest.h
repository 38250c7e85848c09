#pragma once

#include "battle/BattleViewSettings.h"
#include "units/UnitController.h"

namespace Corvane::Falvora {

inline namespace Units {

enum class TargetType { Undefined = 0, Aircraft = 1, Static = 2, Waypoint = 3, Structure = 4 };

/// Something that the player's display draws a frame around, in the style of its kind.
class PointOfInterest : public UnitController {
public:
    using Base = UnitController;

    void Init(BattleViewSettings* viewSettings);

    TargetType Type() const { return _type; }
    /// Throws ArgumentOutOfRangeError for what is no kind of target.
    void SetType(TargetType value);
    /// The frames of its kind; none for no kind, and where the scene has no view settings.
    const UiTargetViewSet* ViewSet() const;

    static void Describe(Kite::Type<PointOfInterest>& type);

private:
    BattleViewSettings* _viewSettings = nullptr;
    TargetType _type = TargetType::Undefined;
};

}  // namespace Units
}  // namespace Corvane::Falvora
