#include "ui/menu/progress/profile/ProfilePanel.h"

#include "core/NicknameValidator.h"
#include "core/settings/WebPages.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/Time.h"
#include "engine/ui/Rect.h"
#include "engine/ui/Text.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/widgets/InputFieldWithSelectedEvent.h"
#include "ui/menu/progress/profile/ProfileStatFavoriteAircraft.h"
#include "ui/menu/progress/profile/ProfileStatLabel.h"
#include "ui/menu/progress/profile/ProfileStatRadial.h"

namespace Corvane::Falvora::UI {

void ProfilePanel::Describe(Type<ProfilePanel>& type) {
    using Self = ProfilePanel;
    type.Fields<&Self::_nameInput, &Self::_idText, &Self::_levelText, &Self::_experienceText,
                &Self::_editNicknameButton, &Self::_experienceFiller, &Self::_favoriteAircraft, &Self::_killsRadial,
                &Self::_winsRadial>();
    type.Fields<&Self::_timeInBattle, &Self::_kills, &Self::_deaths, &Self::_battles, &Self::_wins, &Self::_losses,
                &Self::_suicides, &Self::_missileKills, &Self::_gunKills, &Self::_missileEvasions,
                &Self::_aircraftCount>();
    type.Operations<&Self::OpenCommunityPage, &Self::OpenVideoChannel, &Self::OpenSocialPage>();
}

void ProfilePanel::Init(HangarController& hangar, SmoothOrbitCam& camera, PlayerProfile& profile,
                        ShopViewSettings& viewSettings, DynamicServer& dynamicServer, StaticServer& staticServer,
                        UIPopupsManager& popups, AnalyticsService& analytics, FavoriteAircraftService& favoriteAircraft,
                        ITutorialTriggers& tutorialService) {
    _hangar = &hangar;
    _camera = &camera;
    _profile = &profile;
    _viewSettings = &viewSettings;
    _dynamicServer = &dynamicServer;
    _staticServer = &staticServer;
    _popups = &popups;
    _analytics = &analytics;
    _favoriteService = &favoriteAircraft;
    _tutorialService = &tutorialService;

    profile.OnUpdated.Subscribe(this, &ProfilePanel::Refresh);
    _nameInput->OnSelected.Subscribe(this, &ProfilePanel::OnEditStarted);
    _nameInput->OnEndEdit.Subscribe(this, &ProfilePanel::OnEditCompleted);
}

void ProfilePanel::Show(bool animated) {
    Base::Show(animated);
    _nameToConfirm.reset();
    Refresh();
    _camera->target = _hangar->DefaultCameraLookPoint();
}

void ProfilePanel::Hide(bool animated) {
    _payment.Stop();  // a change that he has paid for stays his
    Base::Hide(animated);
}

void ProfilePanel::Refresh() {
    if (!_payment.IsRunning() && !_nameInput->IsEditing()) _nameInput->SetText(_profile->Name());
    _idText->SetText(FormatText("ID {0}", _profile->Id()));
    SetupExperience();
    SetupFavoriteAircraft();
    SetupStatistics();
}

void ProfilePanel::OpenCommunityPage() {
    WebPages::Open(&WebPages::Community);
}

void ProfilePanel::OpenVideoChannel() {
    WebPages::Open(&WebPages::VideoChannel);
}

// ---- a new name ----

void ProfilePanel::OnEditStarted() {
    if (!_nameOnEditStart.empty()) _nameInput->Suggest(_nameOnEditStart);
}

void ProfilePanel::OnEditCompleted(const std::string& typed) {
    using Validator = NicknameValidator;
    if (_payment.IsRunning()) return;  // or he would pay twice
    // The server takes neither blanks at the ends nor marks, and would say so only after he has paid.
    const std::string name(TrimBlanks(typed));
    if (name.find_first_of("<>") != std::string::npos) return Refuse(Translate("Error"), Translate("NicknameHasMarks"));
    if (name == _profile->Name()) return Refuse(Translate("Error"), Translate("Errors/SameNameProvided"));
    switch (Validator().ValidateNickname(name)) {
        case Validator::ValidationResult::TooShort:
            return Refuse(Translate("Error"),
                          FormatText(Translate("NicknameIsTooShort"), Validator::MIN_NICKNAME_LENGTH));
        case Validator::ValidationResult::TooLong:
            return Refuse(Translate("Error"),
                          FormatText(Translate("NicknameIsTooLong"), Validator::MAX_NICKNAME_LENGTH));
        case Validator::ValidationResult::Valid:
            return ChangeName(name);
    }
}

void ProfilePanel::ChangeName(const std::string& name) {
    _nameToConfirm = name;
    if (_profile->UserNameChangeAttemptsLeft() != 0) {
        if (!_showConfirmation) return ConfirmFreeRename();
        StartRoutine(Ask({.Text = FormatText(Translate("ChangeNameCheckQuestion"), name),
                          .OnAgree = {this, &ProfilePanel::ConfirmFreeRename}}));
    } else if (const ShopOffer* offer = FindRenameOffer()) {
        StartRoutine(Ask({.Header = Translate("PaidService"),
                          .Text = FormatText(Translate("PaymentInGoldRequiredForRename"), offer->Price, name),
                          .OnAgree = {this, &ProfilePanel::ConfirmPaidRename}}));
    } else {
        Refuse("Error", "Cant find change name offer");
    }
}

/// The back key closes a question without an answer, which counts as no.
Routine ProfilePanel::Ask(PopupData question) {
    question.Type = UiPanel::PopupSelection;
    question.OnCancellation = {this, &ProfilePanel::CancelRename};
    auto popup = _popups->ShowPopup(std::move(question));
    while (!_popups->IsActivePopup(popup)) co_await NextFrame();
    while (_popups->IsActivePopup(popup)) co_await NextFrame();
    if (_nameToConfirm) CancelRename();
}

void ProfilePanel::ConfirmFreeRename() {
    auto name = std::exchange(_nameToConfirm, {});
    if (!name) return;
    _analytics->NickNameChanged();
    SendName(*name);
}

void ProfilePanel::ConfirmPaidRename() {
    auto name = std::exchange(_nameToConfirm, {});
    if (name && Shown()) _payment = StartRoutine(BuyRename(*name, FindRenameOffer()->Key));
}

void ProfilePanel::CancelRename() {
    _nameToConfirm.reset();
    _nameInput->SetText(_profile->Name());
}

Routine ProfilePanel::BuyRename(std::string name, int offerKey) {
    _nameInput->SetText(name);
    _dynamicServer->BuyOffer(offerKey, {this, &ProfilePanel::OnPaymentEnded});
    float deadline = Time::Now() + NICKNAME_CHANGE_TIMEOUT;
    while (_profile->UserNameChangeAttemptsLeft() == 0) {
        if (Time::Now() > deadline) co_return Refuse(Translate("Error"), Translate("Errors/UsernameRenewalTimeout"));
        co_await NextFrame();
    }
    SendName(name);
}

/// If he has got nothing for it; he is told why like of any error of the server.
void ProfilePanel::OnPaymentEnded(Outcome outcome) {
    const bool isOver = outcome == Outcome::Refused || outcome == Outcome::InProfile;
    if (!isOver || _profile->UserNameChangeAttemptsLeft() > 0 || !_payment.IsRunning()) return;
    _payment.Stop();
    CancelRename();
}

void ProfilePanel::SendName(const std::string& name) {
    _dynamicServer->ChangeUserName(name);
    _dynamicServer->RefreshProfile();
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::NameEditFinished, "");
}

void ProfilePanel::Refuse(const std::string& header, const std::string& reason) {
    _popups->ShowPopup({.Header = header, .Text = reason});
    CancelRename();
}

const ShopOffer* ProfilePanel::FindRenameOffer() const {
    auto* offer = _staticServer->OtherOffers().Find(OtherOfferType::ChangeName);
    return offer ? offer->get() : nullptr;
}

}  // namespace Corvane::Falvora::UI
