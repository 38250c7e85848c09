#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

class Unit;
struct UnitParts;

/// One ability of a unit: flight, health, weapons, sound. Units get theirs with `Unit::AddController`; it sits on the
/// unit's object and has a component's life besides its own:
///
///     Init(services...) -> OnCreate -> OnAttachedToUnit -> OnUnitInitialized -> ... -> Clear
///
/// What needs the unit's model or its other controllers waits for `OnUnitInitialized`.
class UnitController : public Component {
public:
    /// None for what works without a unit, too, and has none.
    Units::Unit* Unit() const { return _unit; }

    /// Overrides call the base's first.
    virtual void OnAttachedToUnit(Units::Unit& unit);
    /// The unit takes its controllers away; this one is destroyed next.
    virtual void Clear() {}
    /// Whoever is known to others as a part of the unit puts himself there.
    virtual void EnterParts(UnitParts&) {}

protected:
    /// Once: the model is shown and all controllers are there. At once for who comes later.
    virtual void OnUnitInitialized(Units::Unit&) {}

private:
    void OnFirstInitialized(Units::Unit& unit);

    Units::Unit* _unit = nullptr;  // on the same object, so it lives as long
};

}  // namespace Corvane::Falvora::Units
