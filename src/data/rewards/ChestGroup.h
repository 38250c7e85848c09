#pragma once

#include "data/rewards/ChestRecords.h"
#include "data/shop/ShopOffer.h"

namespace Corvane::Falvora {

inline namespace Services {
class PlayerProfile;
}

inline namespace Model {

/// The server's lists of chests.
enum class ChestLimitedType { Unlimited = 0, Limited = 1, Upgrade = 2, Daily = 3, Ads = 4, Duel = 5 };

/// The chests that the player holds. Daily chests and those for adverts are in none of the lists: he always has them.
class ChestGroup {
public:
    static void Describe(JsonRecord<ChestGroup>& json);

    /// How many he could open, where each list that opens by time counts once. Counted when first asked for: the next
    /// profile brings a new group.
    int CountNotOpenned() const;
    /// The one to open next. None if there is none.
    std::shared_ptr<ChestProfile> FirstNotOpenned() const;
    /// How many of that kind he holds.
    int Count(const ChestProfile& chest, ChestType type) const;
    /// None if he holds none of the kind.
    std::shared_ptr<ChestProfile> GetFirstChest(const ChestTemplate& chest, const PlayerProfile& player) const;

    // Where the server finds a chest of that kind. They throw InvalidOperationError if the player holds none.
    int IndexOf(const ChestProfile& chest, ChestType type) const;
    ChestLimitedType GetLimitType(const ChestProfile& chest, ChestType type) const;

    ChestProfileList Unlimited;  // in the server's order, by which it opens them
    ChestProfileList Limited;
    ChestProfileList Upgrade;
    ChestProfileList Duel;

private:
    struct Place {
        std::shared_ptr<ChestProfile> chest;  // none if the player holds none
        ChestLimitedType limitType = ChestLimitedType::Unlimited;
        int index = 0;
    };
    /// The first chest of that kind.
    Place Find(int id) const;

    mutable int _closedChestsCount = -1;
};

/// A chest as the menu offers it.
struct ChestInfo {
    std::shared_ptr<ChestProfile> Profile;
    std::shared_ptr<const ChestTemplate> Template;
    std::shared_ptr<const ShopOffer> OpenOffer;  // opens it at once, for currency
    int StoredIndex = 0;
    ChestLimitedType LimitType = ChestLimitedType::Unlimited;
};

}  // namespace Model
}  // namespace Corvane::Falvora
