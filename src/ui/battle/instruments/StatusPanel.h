#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora::UI {

/// The aircraft's outline and its health, redder the less is left. The buttons of the weapons stand on it.
class StatusPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<StatusPanel>& type);

    void OnCreate() override;

protected:
    void Follow(Unit& player) override;

private:
    Ref<Image> _aircraftIcon;
    Ref<Text> _aircraftHP;
    Color _defaultColor;
};

}  // namespace Corvane::Falvora::UI
