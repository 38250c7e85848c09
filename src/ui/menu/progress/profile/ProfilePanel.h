#pragma once

#include "core/ITutorialTriggers.h"
#include "data/DynamicServer.h"
#include "data/StaticServer.h"
#include "presentation/hangar/HangarController.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "services/favourites/FavoriteAircraftService.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

class InputFieldWithSelectedEvent;
class ProfileStatFavoriteAircraft;
class ProfileStatLabel;
class ProfileStatRadial;

/// Who the player is and what he has achieved (see ProfilePanelStatistics.cpp). Here he changes his name: for nothing
/// as long as he has changes left, then for gold.
class ProfilePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static constexpr float NICKNAME_CHANGE_TIMEOUT = 15;  // seconds

    static void Describe(Type<ProfilePanel>& type);
    void Init(HangarController& hangar, SmoothOrbitCam& camera, PlayerProfile& profile, ShopViewSettings& viewSettings,
              DynamicServer& dynamicServer, StaticServer& staticServer, UIPopupsManager& popups,
              AnalyticsService& analytics, FavoriteAircraftService& favoriteAircraft,
              ITutorialTriggers& tutorialService);

    // For the tutorial, which proposes a name.
    Rect* GetEditNicknameButton() const { return _editNicknameButton.Get(); }
    /// Empty: editing begins with the name that he has.
    void SetNameInputTextOnEditStart(std::string newText) { _nameOnEditStart = std::move(newText); }
    void SetShouldShowConfirmationOnNameChange(bool value) { _showConfirmation = value; }

    void OpenCommunityPage();
    void OpenVideoChannel();
    void OpenSocialPage() {}

    static std::string GetPlayTimeText(int seconds);

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void Refresh();
    void SetupExperience();
    void SetupFavoriteAircraft();
    void SetupStatistics();

    void OnEditStarted();
    void OnEditCompleted(const std::string& typed);
    void ChangeName(const std::string& name);
    Routine Ask(PopupData question);
    void ConfirmFreeRename();
    void ConfirmPaidRename();
    void CancelRename();
    Routine BuyRename(std::string name, int offerKey);
    void OnPaymentEnded(Outcome outcome);
    void SendName(const std::string& name);
    void Refuse(const std::string& header, const std::string& reason);
    const ShopOffer* FindRenameOffer() const;

    Ref<InputFieldWithSelectedEvent> _nameInput;
    Ref<Text> _idText, _levelText, _experienceText;
    Ref<Rect> _editNicknameButton, _experienceFiller;
    Ref<ProfileStatFavoriteAircraft> _favoriteAircraft;
    Ref<ProfileStatRadial> _killsRadial, _winsRadial;
    Ref<ProfileStatLabel> _timeInBattle, _kills, _deaths, _battles, _wins, _losses, _suicides, _missileKills, _gunKills,
        _missileEvasions, _aircraftCount;

    std::optional<std::string> _nameToConfirm;
    std::string _nameOnEditStart;
    bool _showConfirmation = true;
    RoutineHandle _payment;  // while it runs, the field shows the name that is being paid for

    HangarController* _hangar = nullptr;
    SmoothOrbitCam* _camera = nullptr;
    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    DynamicServer* _dynamicServer = nullptr;
    StaticServer* _staticServer = nullptr;
    UIPopupsManager* _popups = nullptr;
    AnalyticsService* _analytics = nullptr;
    FavoriteAircraftService* _favoriteService = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
