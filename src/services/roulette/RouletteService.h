#pragma once

#include "data/DynamicServer.h"
#include "data/EventPeriod.h"
#include "data/StaticServer.h"
#include "data/rewards/PrizeDraw.h"

namespace Corvane::Falvora::Services {

/// The wheel of fortune that turns during an event: what can be won, what a spin costs, and where to get the event's
/// points. The server decides every spin.
class RouletteService : public Tracked {
public:
    RouletteService(DynamicServer& server, StaticServer& staticServer);

    /// The event is still going on.
    bool Active() const;
    const EventPeriod& Period() const { return _period; }

    // Empty until the server has told about the wheel.
    const ChestRewardList& RouletteRewards() const { return _rouletteRewards; }
    int SpinPrice() const { return _spinPrice; }
    /// For game currency, the cheapest first.
    const IStaticDataAccessor::List<ShopOffer>& ShopOffers() const { return _shopOffers; }
    /// For real money, the smallest first.
    const IStaticDataAccessor::List<InAppOffer>& InAppOffers() const { return _inAppOffers; }

    /// Asks the server about the wheel. Of the event itself it tells unasked, when the player signs in.
    void RequestItems() { _server.GetRouletteItems(); }
    void SpinRoulette();
    Event<const std::shared_ptr<Reward>&> OnRouletteRewardReceived;
    /// There is no prize yet: the server has refused the spin, or its answer is lost. The next profile may then bring
    /// it.
    Event<> OnSpinFailed;
    Event<> OnPeriodChanged;

private:
    void SetRouletteItems(const ChestRewardList& items, int price);
    void OnEventPeriod(const EventPeriod& period);

    DynamicServer& _server;
    StaticServer& _staticServer;
    EventPeriod _period;
    ChestRewardList _rouletteRewards;
    int _spinPrice = 0;  // in the event's points
    IStaticDataAccessor::List<ShopOffer> _shopOffers;
    IStaticDataAccessor::List<InAppOffer> _inAppOffers;
};

}  // namespace Corvane::Falvora::Services
