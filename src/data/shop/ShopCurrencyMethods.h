#pragma once

#include <string>

#include "data/shop/ShopOffer.h"
#include "engine/base/Math.h"

/// How the menus show prices.
namespace Corvane::Falvora::Model::ShopCurrencyMethods {

Color GetColor(ShopCurrency currency);
/// "1 234", and the word for "free" for 0.
std::string ToCurrencyString(int value);

}  // namespace Corvane::Falvora::Model::ShopCurrencyMethods
