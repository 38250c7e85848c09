#pragma once

#include "engine/ui/Text.h"
#include "game/dev/tools/CheatSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora {

/// The frame for cheats in a battle. None is compiled in: all buttons but the one that closes it do nothing.
class BattleCheatsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static constexpr int UNLIMITED_AMMO_COUNT = 999999;
    static void Describe(Type<BattleCheatsPanel>& type) {
        using Self = BattleCheatsPanel;
        type.Fields<&Self::_godModeText>();
        type.Operations<&Self::Close, &Self::WinBattle, &Self::LoseBattle, &Self::Suicide, &Self::SwitchGodmode,
                        &Self::UnlimitedAmmo, &Self::UpdateGodModeText>();
    }
    void Init(UiStateManager& battleUiStateManager) { _battleUiStateManager = &battleUiStateManager; }

    void Close() { _battleUiStateManager->HideAdditionalPanel(UiPanel::BattleCheats, true); }
    void WinBattle() {}
    void LoseBattle() {}
    void Suicide() {}
    void SwitchGodmode() {}
    void UnlimitedAmmo() {}
    void UpdateGodModeText() {}

private:
    Ref<Text> _godModeText;
    Ref<UiStateManager> _battleUiStateManager;
};

/// Marks where cheats would be opened from. It has no behaviour.
class BattleCheatsActivator : public Component {
public:
    static void Describe(Type<BattleCheatsActivator>& type) { type.Fields<&BattleCheatsActivator::_cheatSettings>(); }

private:
    std::shared_ptr<CheatSettings> _cheatSettings;
};

}  // namespace Corvane::Falvora
