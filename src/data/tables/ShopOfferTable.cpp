/*
 * Indexes the item offers by RewardKey once, in Initialize. Without game data the table counts as
 * initialized but stays empty.
 */
#include "data/tables/ShopOfferTable.h"

#include "data/StaticGameData.h"

namespace Corvane::Falvora::Services {

void ShopOfferTable::Initialize() {
    if (const StaticGameData* data = _staticServer.GameData()) {
        for (auto& offer : data->ItemOffersData) OfferDataPerKey.Add(offer->RewardKey, offer);
    }
    SetInitialized();
}

}  // namespace Corvane::Falvora::Services
