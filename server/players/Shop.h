#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// Purchases for game currency, chests, and what the seasonal event sells by chance.
namespace Shop {
/// The meta value is the aircraft to which an item gets bound, or how many points to buy; 0 when there is none.
void Buy(Turn& turn, int offer, int meta);
/// Grants what was bought for real money, once for each receipt, and answers however often it is shown. The store that
/// writes them takes no money and signs nothing, so every receipt is believed.
void Redeem(Turn& turn, const std::string& receipt, const std::string& product, bool wasRedeemed);
void TellPersonalOffers(Turn& turn);
}  // namespace Shop

namespace Chests {
void Open(Turn& turn, int index, int list);
void OpenFree(Turn& turn, int type);
}  // namespace Chests

namespace Roulette {
bool IsRunning(const Content& content, std::int64_t now);
void TellPeriod(Turn& turn);  // only while the event runs
void TellItems(Turn& turn);
void Roll(Turn& turn);
}  // namespace Roulette

}  // namespace Corvane::Falvora::Server
