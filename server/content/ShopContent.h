#pragma once

#include "server/content/Content.h"

namespace Corvane::Falvora::Server {

class Field;
class ItemCatalogue;
class RewardReader;

/// Reads shop.json: chests, services and what is sold for real money.
void LoadShop(const Field& file, const ItemCatalogue& items, RewardReader& rewards, Content& content);

/// Puts all that has a price on sale. Comes last, since it lists every item that can be bought or won.
void OfferItems(const ItemCatalogue& items, RewardReader& rewards, Content& content);

}  // namespace Corvane::Falvora::Server
