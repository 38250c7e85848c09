#include "ui/framework/popups/UIPopupRateUs.h"

#include "core/settings/PlayerPreferences.h"
#include "data/StaticGameConfig.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "services/application/RateUsUtility.h"

namespace Corvane::Falvora::UI {

void UIPopupRateUs::Describe(Type<UIPopupRateUs>& type) {
    using Self = UIPopupRateUs;
    type.Fields<&Self::_rateUsMessage, &Self::_rateUsSimpleMessage, &Self::_rateUsWindow, &Self::_fedbackWindow,
                &Self::_rateUsChoice>();
    type.Operations<&Self::OnStarClick, &Self::OpenStore, &Self::OpenFeedback, &Self::OnFeedbackSended>();
    type.Inject<&Self::Inject>();
}

void UIPopupRateUs::Inject(UIPopupsManager& popupsManager, AnalyticsService& analytics,
                           IStaticDataAccessor& staticServer) {
    _popupsManager = &popupsManager;
    _analytics = &analytics;
    _staticServer = &staticServer;
}

static std::string AskAboutGame(const char* term) {
    return FormatText(ToUpper(Translate(term)), "<color=orange>" + ToUpper(Translate("AppName")) + "</color>");
}

void UIPopupRateUs::Setup(const std::shared_ptr<const PopupData>& data) {
    Base::Setup(data);
    _rateUsMessage->SetText(AskAboutGame("UIRateUsHeader"));
    _rateUsSimpleMessage->SetText(AskAboutGame("UIRateUsHeader1"));
    const StaticGameConfig* config = _staticServer->GameConfig();
    bool isSimple = config && config->Project.SimpleRateUs;
    _rateUsWindow->SetActive(!isSimple);
    _rateUsChoice->SetActive(isSimple);
    _fedbackWindow->SetActive(false);
    DateTime now = DateTime::FromUnixTicks(Time::UnixTicks()).ToLocal();
    World::Need<Preferences>().SetString(PlayerPreferences::RATE_US_TIMESTAMP, std::to_string(now.ToBinary()));
}

void UIPopupRateUs::OnStarClick(int star) {
    if (!Shown()) return;  // he has closed it
    _analytics->RateAppWindowShow(Data()->ShowReason, star);
    World::Need<Preferences>().SetInt(PlayerPreferences::RATE_US_STAMP, star);
    if (star == StarsForStore) {
        OpenStore();
    } else {
        OpenFeedback();
    }
}

void UIPopupRateUs::OpenStore() {
    if (!Shown()) return;
    RateUsUtility::ShowRateUsByPlatform();
    SayThanks();
    Close();
}

void UIPopupRateUs::OpenFeedback() {
    _rateUsWindow->SetActive(false);
    _rateUsChoice->SetActive(false);
    _fedbackWindow->SetActive(true);
}

void UIPopupRateUs::OnFeedbackSended() {
    Close();
    SayThanks();
}

void UIPopupRateUs::SayThanks() {
    _popupsManager->ShowPopup({.Text = Translate("UIRateUsGratitude")});
}

}  // namespace Corvane::Falvora::UI
