#pragma once

#include <map>
#include <set>

#include "core/IPopups.h"
#include "data/shop/Billing.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora::Services {

/// Stands in for a store that takes money. It tells the player that nothing is charged, and hands the game server a
/// receipt for what he buys. The receipt stays on the device until the server has answered it, so a purchase that is
/// cut off is granted at the next sign-in; the server honours each receipt once.
class LocalBilling : public Tracked, public IBilling {
public:
    LocalBilling(Billing& store, VessikAccess& server, IPopups& popups);

    IStore::State State() const override { return _store.State(); }
    const std::vector<std::shared_ptr<const InAppOffer>>& Offers() const override { return _store.Offers(); }
    bool HasMarketData(const std::string& inappId) const override { return _store.HasMarketData(inappId); }
    IBillingMarketItem GetMarketData(const InAppOffer& offer) const override { return _store.GetMarketData(offer); }
    /// Succeeds when the server has granted it. What is under way isn't sold a second time.
    void Buy(const InAppOffer& offer, int userId) override;

private:
    using Receipts = std::map<std::string, std::string>;  // the product of each

    void Order(const InAppOffer& offer, int userId);
    void OnPaid(const std::string& product);
    void OnNotPaid(const std::string& product);
    void OnServerAction(const std::string& action, const Json& data);
    void SetUser(int userId);
    void OnReceiptAnswered(const std::string& receipt, bool isGranted);
    void HandIn(const std::string& receipt, const std::string& product);
    void HandInAll();

    Receipts LoadReceipts() const;
    void SaveReceipts(const Receipts& receipts) const;

    Billing& _store;
    VessikAccess& _server;
    IPopups& _popups;
    int _userId = 0;
    std::map<std::string, float> _orderedAt;  // by product, while the store hasn't answered
};

}  // namespace Corvane::Falvora::Services
