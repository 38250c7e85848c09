#include "data/shop/ShopCurrencyMethods.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

Color ShopCurrencyMethods::GetColor(ShopCurrency currency) {
    switch (currency) {
        case ShopCurrency::Hard:
            return {243 / 255.0f, 181 / 255.0f, 47 / 255.0f, 1};
        case ShopCurrency::Pvp:
            return {1, 0, 0, 1};
        default:
            return {1, 1, 1, 1};
    }
}

std::string ShopCurrencyMethods::ToCurrencyString(int value) {
    return value == 0 ? Translate("UIPurchaseFree") : FormatNumber(value, "# ##0");
}

}  // namespace Corvane::Falvora::Model
