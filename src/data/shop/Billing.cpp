#include "data/shop/Billing.h"

namespace Corvane::Falvora::Services {

Billing::Billing(StaticServer& staticServer, IStore& store) : _staticServer(staticServer), _store(store) {
    _store.OnBought.Subscribe(this, &Billing::OnBought);
    _store.OnFailed.Subscribe(this, &Billing::OnFailed);
    _staticServer.OnInitialized.Subscribe(this, &Billing::AskForPrices);
    if (_staticServer.Initialized()) AskForPrices();
}

void Billing::AskForPrices() {
    if (_store.GetState() == IStore::State::NotInitialized) _store.Initialize(_staticServer.FullInAppIdList());
}

IBillingMarketItem Billing::GetMarketData(const InAppOffer& offer) const {
    const StorePrice* price = _store.PriceOf(offer.InappId);
    if (!price) return {};
    return {price->micros, double(price->micros) / 1000000, price->currency};
}

}  // namespace Corvane::Falvora::Services
