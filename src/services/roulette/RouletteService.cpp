#include "services/roulette/RouletteService.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Services {

RouletteService::RouletteService(DynamicServer& server, StaticServer& staticServer)
    : _server(server), _staticServer(staticServer) {
    _server.OnRouletteItemsReceived.Subscribe(this, &RouletteService::SetRouletteItems);
    _server.OnRouletteRewardReceived.Subscribe(
        this, [this](const std::shared_ptr<Reward>& reward) { OnRouletteRewardReceived(reward); });
    _server.OnEventPeriod.Subscribe(this, &RouletteService::OnEventPeriod);
    if (_server.Initialized()) RequestItems();
}

bool RouletteService::Active() const {
    return _period.EndDate > ServerUtcTime::Now();
}

void RouletteService::SpinRoulette() {
    PrizeDraw draw(_server, _rouletteRewards, [](const ProfileUpdatedData& player) { return player.EventMoney; });
    _server.RotateRoulette({this, [this, draw](Outcome outcome) mutable {
                                if (outcome == Outcome::Refused || outcome == Outcome::Lost) OnSpinFailed();
                                if (const auto prize = draw.FindLost(outcome)) OnRouletteRewardReceived(prize);
                            }});
}

void RouletteService::SetRouletteItems(const ChestRewardList& items, int price) {
    _spinPrice = price;
    _rouletteRewards = items;

    _shopOffers = _staticServer.EventOffers();
    std::ranges::stable_sort(_shopOffers, {}, [](auto& offer) { return offer->Price; });
    _inAppOffers = _staticServer.InAppOffers();
    std::erase_if(_inAppOffers, [](auto& offer) { return offer->Type != InAppType::EventPoints; });
    std::ranges::stable_sort(_inAppOffers, {}, [](auto& offer) { return offer->Value; });
}

void RouletteService::OnEventPeriod(const EventPeriod& period) {
    _period = period;
    OnPeriodChanged();
}

}  // namespace Corvane::Falvora::Services
