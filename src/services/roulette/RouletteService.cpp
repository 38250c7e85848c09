#include "services/roulette/RouletteService.h"

#include <algorithm>

#include "core/ServerUtcTime.h"

namespace Corvane::Falvora::Services {

RouletteService::RouletteService(DynamicServer& server, StaticServer& staticServer)
    : _server(server), _staticServer(staticServer) {
    _server.OnRouletteItemsReceived.Subscribe(this, &RouletteService::SetRouletteItems);
    _server.OnRouletteRewardReceived.Subscribe(this, &RouletteService::OnRouletteReward);
    _draw.OnLostPrizeFound.Subscribe(this, &RouletteService::OnRouletteReward);
    _server.OnEventPeriod.Subscribe(this, &RouletteService::OnEventPeriod);
    if (_server.Initialized()) RequestItems();
}

bool RouletteService::Active() const {
    return _period.EndDate > ServerUtcTime::Now();
}

void RouletteService::SpinRoulette() {
    _draw.Begin(_rouletteRewards);
    _server.RotateRoulette();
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

void RouletteService::OnRouletteReward(const std::shared_ptr<Reward>& reward) {
    _draw.End();
    OnRouletteRewardReceived(reward);
}

void RouletteService::OnEventPeriod(const EventPeriod& period) {
    _period = period;
    OnPeriodChanged();
}

}  // namespace Corvane::Falvora::Services
