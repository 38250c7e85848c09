#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

// Panels whose templates say all.

class LootboxesPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};
class MinerPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};
class StatisticsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};
class RaitingsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};
class CustomGamePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};
class AchievementsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};

}  // namespace Corvane::Falvora::UI
