#pragma once

#include "data/StaticServer.h"
#include "data/shop/IBilling.h"

namespace Corvane::Falvora::Services {

/// Sells the catalogue of the static data through the device's store.
class Billing : public Tracked, public IBilling {
public:
    Billing(StaticServer& staticServer, IStore& store);

    IStore::State State() const override { return _store.GetState(); }
    const std::vector<std::shared_ptr<const InAppOffer>>& Offers() const override {
        return _staticServer.InAppOffers();
    }
    bool HasMarketData(const std::string& inappId) const override { return _store.PriceOf(inappId) != nullptr; }
    IBillingMarketItem GetMarketData(const InAppOffer& offer) const override;
    void Buy(const InAppOffer& offer, int userId) override { _store.Buy(offer.InappId, userId); }

private:
    void AskForPrices();
    void OnBought(const std::string& product) { OnInappSuccess(product); }
    void OnFailed(const std::string& product) { OnInappError(product); }

    StaticServer& _staticServer;
    IStore& _store;
};

}  // namespace Corvane::Falvora::Services
