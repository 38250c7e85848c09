#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/profile/PlayerProfile.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The bar along the top of the menu: who the player is, how far he is from his next level, and the ways to the bank,
/// to the settings and back.
class MainMenuHeaderPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<MainMenuHeaderPanel>& type);
    void Init(PlayerProfile& playerProfile, IStaticDataAccessor& staticData) {
        _playerProfile = &playerProfile;
        _staticData = &staticData;
    }

    void GoBack();
    void GoToMarket();
    void GoToMarketSoft() { GoToMarket(); }
    void GoToMarketHard() { GoToMarket(); }
    void GoToProfile();
    void OpenSettings();

    // For the tutorial, which points at them.
    Rect* GetBackButton() const;
    Rect* GetGoToProfileButton() const { return _profileButton.Get(); }

    void OnStart() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void OnStateChanged(UiPanel, UiPanel);
    void UpdateLayout();
    void UpdateTexts();
    float PlayerLevelFillValue() const;
    void SwitchButtons();

    Ref<Animator> _backButtonAnimator;
    Ref<Image> _playerLevelFillWhite, _playerLevelFillOrange;  // the white bar runs ahead of the orange one
    Ref<Button> _bankButton;
    Ref<Text> _playerLevel, _playerLevelNext, _playerName, _playerRank;
    Ref<SceneObject> _buttonBack, _buttonSettings;
    Ref<Rect> _profileButton;
    PlayerProfile* _playerProfile = nullptr;
    IStaticDataAccessor* _staticData = nullptr;
    float _playerLevelFillValueWhiteRef = 0, _playerLevelFillValueOrangeRef = 0;  // how fast they move
    UiPanel _lastState = UiPanel::Undefined;                                      // for which the buttons stand
    int _shownId = -1;
};

}  // namespace Corvane::Falvora::UI
