#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Event.h"

namespace Kite {

/// The price of a product in the player's country.
struct StorePrice {
    std::int64_t micros = 0;  // millionths of the currency
    std::string currency;     // three letters, ISO 4217
};

/// The phone's store, where products cost real money.
class IStore {
public:
    enum class State { NotInitialized, Initializing, Initialized };

    virtual ~IStore() = default;
    /// Asks for the prices of these products.
    virtual void Initialize(std::vector<std::string> products) = 0;
    virtual State GetState() const = 0;

    /// None while it isn't known.
    virtual const StorePrice* PriceOf(std::string_view product) const = 0;

    /// Ends in exactly one of the two events, in a later frame.
    virtual void Buy(const std::string& product, int userId) = 0;
    Event<const std::string&> OnBought;
    Event<const std::string&> OnFailed;  // also when the player changed his mind
};

}  // namespace Kite
