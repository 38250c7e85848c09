#pragma once

#include "ui/menu/InitializingPanel.h"

namespace Corvane::Falvora::UI {

/// The first screen of the game: all services come up behind it. Then the tutorial begins with its first battle, or the
/// menu opens.
class StartInitializerPanel : public InitializingPanel {
public:
    using Base = InitializingPanel;
    void Init(PlayerProfile& profile) { _profile = &profile; }

    void StartGame() override;

private:
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
