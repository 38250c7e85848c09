#pragma once

#include <string>

#include "core/IPopups.h"
#include "data/profile/PlayerProfile.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::Model::ShopOfferMethods {

/// How everything is sold for the game's money: the player is asked whether he wants so many of the item, and agrees to
/// buy. Who can't pay goes to the bank instead. Who has paid for it since he was asked doesn't pay again.
void TryBuyOffer(const ShopOffer& offer, const PlayerProfile& profile, IPopups& popups, const ShopViewSettings& view,
                 const Callback<ShopCurrency>& moveToBankCurrency, Callback<> onAgree, const std::string& itemName,
                 int count = 1, const std::string& header = "");

}  // namespace Corvane::Falvora::Model::ShopOfferMethods
