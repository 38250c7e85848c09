#pragma once

#include "core/ITutorialProgress.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/RoomManager.h"
#include "data/shop/SpecialOffer.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::Services {

/// Offers that the server makes to this player for a limited time. Each is announced in the menu once, when nothing
/// else wants his attention. There is one service for each visit to the menu.
class OfferService : public Tracked {
public:
    using OfferRef = std::shared_ptr<SpecialOffer>;

    /// Players below hear of no offers.
    static constexpr int LowestLevel = 5;

    OfferService(DynamicServer& server, UiStateManager& stateManager, PlayerProfile& profile, UIPopupsManager& popups,
                 ITutorialProgress& tutorial, RoomManager& rooms);

    /// The answer comes with the events.
    void SendSpecialOfferRequest();
    const std::vector<OfferRef>& GetCurrentPersonalOffers() const { return _personalOffers; }
    /// The last that was, or could have been, announced. None before the first.
    const OfferRef& GetCurrentSpecialOffer() const { return _specialOffer; }
    /// It still stands, and hasn't been announced yet.
    bool IsSpecialOfferAvailable(const SpecialOffer& offer) const;
    /// Notes on this device whether the current special offer has been announced.
    void SpecialOfferChecked(bool isShown);

    Event<> DataUpdated;
    Event<> SpecialOffersReceived;

private:
    void SpecialOfferGrantedHandler(const OfferRef& offer);
    void PersonalOffersGrantedHandler(const std::vector<OfferRef>& offers);
    bool MayAnnounce() const;

    DynamicServer& _server;
    UiStateManager& _stateManager;
    PlayerProfile& _profile;
    UIPopupsManager& _popups;
    ITutorialProgress& _tutorial;
    RoomManager& _rooms;

    OfferRef _specialOffer;
    std::vector<OfferRef> _personalOffers;
    const bool _isDailyShown;  // this visit begins with the daily reward
};

}  // namespace Corvane::Falvora::Services
