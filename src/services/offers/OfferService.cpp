#include "services/offers/OfferService.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "core/settings/PlayerPreferences.h"
#include "data/DynamicServer.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "services/offers/IOfferInfoPanel.h"

namespace Corvane::Falvora::Services {

static std::string AnnouncedOfferKey(const SpecialOffer& offer) {
    return PlayerPreferences::IS_SPECIAL_OFFER_SHOWN + std::to_string(offer.OfferId);
}

OfferService::OfferService(DynamicServer& server, UiStateManager& stateManager, PlayerProfile& profile,
                           UIPopupsManager& popups, ITutorialProgress& tutorial, RoomManager& rooms)
    : _server(server),
      _stateManager(stateManager),
      _profile(profile),
      _popups(popups),
      _tutorial(tutorial),
      _rooms(rooms),
      _isDailyShown(profile.CheckDaily()) {
    _server.SpecialOfferGranted.Subscribe(this, &OfferService::SpecialOfferGrantedHandler);
    _server.PersonalOffersGranted.Subscribe(this, &OfferService::PersonalOffersGrantedHandler);
}

void OfferService::SendSpecialOfferRequest() {
    _server.PersonalOffers();
}

bool OfferService::IsSpecialOfferAvailable(const SpecialOffer& offer) const {
    return !World::Need<Preferences>().Has(AnnouncedOfferKey(offer)) &&
           offer.ExpirationDateSeconds > ServerUtcTime::Seconds();
}

void OfferService::SpecialOfferChecked(bool isShown) {
    if (!_specialOffer) return;
    Preferences& preferences = World::Need<Preferences>();
    if (isShown) {
        preferences.SetInt(AnnouncedOfferKey(*_specialOffer), 1);
    } else {
        preferences.Delete(AnnouncedOfferKey(*_specialOffer));
    }
}

bool OfferService::MayAnnounce() const {
    return !_popups.RateUsWasShown() && _profile.Level() >= LowestLevel && !_isDailyShown &&
           _tutorial.IsTutorialCompleted() && !_rooms.IsWaiting();  // a battle would cut it off
}

void OfferService::SpecialOfferGrantedHandler(const OfferRef& offer) {
    if (!MayAnnounce() || !_stateManager.HasPanel(UiPanel::OfferInfo)) return;
    auto* panel = dynamic_cast<IOfferInfoPanel*>(&_stateManager.GetPanel(UiPanel::OfferInfo));
    if (!panel || panel->PopupIsShown()) return;

    _specialOffer = offer;
    if (World::Need<Preferences>().Has(AnnouncedOfferKey(*offer))) return;
    SpecialOfferChecked(true);
    _stateManager.InjectFirst(UiPanel::OfferInfo);
    panel->SetupElementPopup(offer);
    _profile.IsOfferShown = true;
}

void OfferService::PersonalOffersGrantedHandler(const std::vector<OfferRef>& offers) {
    _personalOffers = offers;
    auto available =
        std::ranges::find_if(offers, [this](const OfferRef& offer) { return IsSpecialOfferAvailable(*offer); });
    if (available != offers.end()) SpecialOfferGrantedHandler(*available);
    DataUpdated();
    SpecialOffersReceived();
}

}  // namespace Corvane::Falvora::Services
