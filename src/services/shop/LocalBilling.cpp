#include "services/shop/LocalBilling.h"

#include <array>
#include <sstream>

#include "core/UiPanel.h"
#include "engine/base/Crypto.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

namespace {

constexpr const char* ReceiptCommand = "InappReceipt";  // and the server's answer
constexpr int ReceiptBytes = 16;
constexpr int Nobody = 0;            // has signed in yet: the game has just started again
constexpr float StorePatience = 10;  // seconds, after which the player may try again

std::string ReceiptsKey(int userId) {
    return "OPEN_RECEIPTS" + std::to_string(userId);
}

}  // namespace

LocalBilling::LocalBilling(Billing& store, VessikAccess& server, IPopups& popups)
    : _store(store), _server(server), _popups(popups) {
    _store.OnInappSuccess.Subscribe(this, &LocalBilling::OnPaid);
    _store.OnInappError.Subscribe(this, &LocalBilling::OnNotPaid);
    _server.OnResponse.Subscribe(this, &LocalBilling::OnServerAction);
    _server.OnSignedIn.Subscribe(this, &LocalBilling::HandInAll);
}

// ---- at the store ----

void LocalBilling::Buy(const InAppOffer& offer, int userId) {
    for (auto& [receipt, product] : LoadReceipts()) {
        if (product == offer.InappId) return HandIn(receipt, product);
    }
    auto ordered = _orderedAt.find(offer.InappId);
    if (ordered != _orderedAt.end() && Time::UnscaledNow() < ordered->second + StorePatience) return;

    if (!HasMarketData(offer.InappId)) return OnNotPaid(offer.InappId);
    std::string price = BillingExtensions::GetPriceLabel(GetMarketData(offer));
    _popups.Show(UiPanel::PopupSelection, Translate("Store/TrialHeader"),
                 FormatText(Translate("Store/TrialQuestion"), price),
                 {this, [this, offer, userId] { Order(offer, userId); }},
                 {this, [this, product = offer.InappId] { OnInappError(product); }});
}

void LocalBilling::Order(const InAppOffer& offer, int userId) {
    _orderedAt[offer.InappId] = Time::UnscaledNow();
    _store.Buy(offer, userId);
}

void LocalBilling::OnPaid(const std::string& product) {
    _orderedAt.erase(product);
    std::array<std::uint8_t, ReceiptBytes> number;
    FillWithSecureRandom(number);
    std::string receipt = ToHex(number);
    Receipts receipts = LoadReceipts();
    receipts[receipt] = product;
    SaveReceipts(receipts);
    if (_userId != Nobody) HandIn(receipt, product);
}

void LocalBilling::OnNotPaid(const std::string& product) {
    _orderedAt.erase(product);
    _popups.Show(UiPanel::PopupMessage, Translate("Store/TrialHeader"), Translate("Store/NotBought"));
    OnInappError(product);
}

// ---- at the server ----

void LocalBilling::HandIn(const std::string& receipt, const std::string& product) {
    _server.Send(VessikRequest::Command(ReceiptCommand).Parameter("receipt", receipt).Parameter("product", product));
}

/// What was left over on the last connection, or in the last run.
void LocalBilling::HandInAll() {
    for (auto& [receipt, product] : LoadReceipts()) HandIn(receipt, product);
}

void LocalBilling::OnServerAction(const std::string& action, const Json& data) {
    if (action == ReceiptCommand) OnReceiptAnswered(data["receipt"].Text(), data["granted"].Bool());
    if (action == VessikActionsList::UPDATE_PROFILE) SetUser(data["id"].Int());
}

/// What the store has told before is his, too.
void LocalBilling::SetUser(int userId) {
    Receipts early = _userId == Nobody ? LoadReceipts() : Receipts();
    _userId = userId;
    if (early.empty()) return;
    early.merge(LoadReceipts());
    SaveReceipts(early);
    World::Need<Preferences>().Delete(ReceiptsKey(Nobody));
}

void LocalBilling::OnReceiptAnswered(const std::string& receipt, bool isGranted) {
    Receipts receipts = LoadReceipts();
    auto answered = receipts.extract(receipt);
    if (!answered) return;
    SaveReceipts(receipts);
    isGranted ? OnInappSuccess(answered.mapped()) : OnNotPaid(answered.mapped());
}

// ---- on the device ----

LocalBilling::Receipts LocalBilling::LoadReceipts() const {
    Receipts receipts;
    std::istringstream words(World::Need<Preferences>().GetString(ReceiptsKey(_userId)));
    for (std::string receipt, product; words >> receipt >> product;) receipts[receipt] = product;
    return receipts;
}

void LocalBilling::SaveReceipts(const Receipts& receipts) const {
    std::string words;
    for (auto& [receipt, product] : receipts) words += receipt + " " + product + " ";
    World::Need<Preferences>().SetString(ReceiptsKey(_userId), words);
}

}  // namespace Corvane::Falvora::Services
