#pragma once

#include <memory>

#include "data/shop/ShopOffer.h"

namespace Corvane::Falvora::Model {

/// An aircraft or weapon in the shop, with its offer.
template <class T>
struct Merchandise {
    std::shared_ptr<T> Item;
    std::shared_ptr<const ShopOffer> Offer;
};

}  // namespace Corvane::Falvora::Model
