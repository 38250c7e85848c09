#include "ui/menu/hub/UIGameModeElement.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/menu/hub/GameModesPanel.h"

namespace Corvane::Falvora::UI {

void UIGameModeElement::Describe(Type<UIGameModeElement>& type) {
    using Self = UIGameModeElement;
    type.Fields<&Self::_gameModeName, &Self::_gameModeDescription, &Self::_levelText, &Self::_modeIcon, &Self::_modeArt,
                &Self::_gameModesPanel, &Self::_toggle, &Self::_unselected, &Self::_unavailable>();
    type.Operations<&Self::SetSelectionValue>();
}

void UIGameModeElement::Init(GameModeViewSettings& gameModeViewSettings, PlayerProfile& playerProfile) {
    _gameModeViewSettings = &gameModeViewSettings;
    _playerProfile = &playerProfile;
}

void UIGameModeElement::OnValidate() {
    if (!_toggle) _toggle = Get<Toggle>();
}

/// The player's level or his language may have changed meanwhile.
void UIGameModeElement::OnEnable() {
    Initialize(_modeSettings);
    SetSelectionValue();
}

void UIGameModeElement::Initialize(const GameModeSettings& settings) {
    _modeSettings = settings;
    const VessikRoomType played = _gameModesPanel->ModeToPlay(GameMode());
    _gameModeName->SetText(ToUpper(VessikRoomTypeMethods::GetLocalizedName(played)));
    _gameModeDescription->SetText(VessikRoomTypeMethods::GetLocalizedDescription(played));
    _modeIcon->SetSprite(_gameModeViewSettings->GetIcon(GameMode()));
    _modeArt->SetSprite(_gameModeViewSettings->GetArt(GameMode()));
    _levelText->SetText(FormatText(Translate("UILevelShort"), Level()));
    _unavailable->SetActive(!IsAvailable());
}

bool UIGameModeElement::IsAvailable() const {
    return GameMode() == VessikRoomType::TeamDeathMatch || _playerProfile->Level() >= _modeSettings.LevelRequirement;
}

void UIGameModeElement::SetSelected() {
    _toggle->SetOn(true);
}

void UIGameModeElement::SetSelectionValue() {
    bool isChosen = _toggle->IsOn();
    if (isChosen) _gameModesPanel->ChangeGameMode(*this);
    for (SceneObject* part :
         {_unselected.Get(), &_gameModeName->Object(), &_gameModeDescription->Object(), &_modeIcon->Object()})
        part->SetActive(!isChosen);
}

}  // namespace Corvane::Falvora::UI
