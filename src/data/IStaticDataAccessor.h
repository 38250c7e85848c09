#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora {

inline namespace Model {
struct AircraftStaticData;
struct AirDefenceStaticData;
struct CosmeticsStaticData;
struct DailyReward;
struct InAppOffer;
struct KitStaticData;
struct MothershipStaticData;
struct ShopOffer;
struct StaticGameConfig;
struct StaticGameData;
struct StructureStaticData;
struct TrapStaticData;
struct UpgradePoints;
struct WeaponStaticData;
}  // namespace Model

inline namespace Services {

enum class StaticServerLoadingState { OrlantInitializing, LoadingItems, LoadingShopOffers, LoadingInAppOffers, Done };

/// What the game consists of, as the gateway tells it once at the start. Nothing of it changes afterwards.
class IStaticDataAccessor {
public:
    /// Definitions by item key, in the order in which they came.
    template <class T>
    using Table = Dictionary<int, std::shared_ptr<const T>>;
    template <class T>
    using List = std::vector<std::shared_ptr<const T>>;

    virtual ~IStaticDataAccessor() = default;
    virtual const Table<AircraftStaticData>& Planes() const = 0;
    virtual const Table<WeaponStaticData>& Weapons() const = 0;
    virtual const Table<StructureStaticData>& Structures() const = 0;
    virtual const Table<AirDefenceStaticData>& AirDefence() const = 0;
    virtual const Table<MothershipStaticData>& Motherships() const = 0;
    virtual const Table<CosmeticsStaticData>& Cosmetics() const = 0;
    virtual const Table<TrapStaticData>& Traps() const = 0;
    virtual const Table<KitStaticData>& Kits() const = 0;
    virtual const Table<Model::UpgradePoints>& UpgradePoints() const = 0;

    // None until they have been loaded.
    virtual const StaticGameConfig* GameConfig() const = 0;
    virtual const StaticGameData* GameData() const = 0;

    virtual const List<ShopOffer>& ItemShopOffers() const = 0;
    virtual const List<ShopOffer>& ChestShopOffers() const = 0;
    virtual const List<InAppOffer>& InAppOffers() const = 0;
    virtual const std::vector<std::string>& FullInAppIdList() const = 0;
    virtual StaticServerLoadingState LoadingState() const = 0;
    /// May still be empty when everything else is there.
    virtual const List<DailyReward>& DailyRewards() const = 0;
    virtual const List<ShopOffer>& UpgradePointsOffers() const = 0;
};

}  // namespace Services
}  // namespace Corvane::Falvora
