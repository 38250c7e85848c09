#pragma once

#include "ui/battle/instruments/FlightPathPanel.h"

namespace Corvane::Falvora::UI {

/// A line from the aircraft to its flight path, for who flies assisted.
class UiRubber : public FlightPathPanel {
public:
    using Base = FlightPathPanel;
    static void Describe(Type<UiRubber>& type);

protected:
    void Follow(Unit& player) override;

private:
    Ref<LineGraphic> _lineRenderer;
    Vector3 _offset{0, 42, 0};  // from where it begins to the middle of the screen
    int _settingsVersion = -1;
    bool _isAssisted = true;
};

}  // namespace Corvane::Falvora::UI
