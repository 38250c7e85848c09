#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <thread>

#include "core/Updater.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "engine/keeping/Preferences.h"
#include "engine/keeping/ProtectedStorage.h"
#include "net/VessikAccess.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {

/// Static data that tells where the game server is, and nothing else.
class OnlyGameConfig : public IStaticDataAccessor {
public:
    template <class T>
    static const T& Nothing() {
        static const T nothing{};
        return nothing;
    }

    const Table<AircraftStaticData>& Planes() const override { return Nothing<Table<AircraftStaticData>>(); }
    const Table<WeaponStaticData>& Weapons() const override { return Nothing<Table<WeaponStaticData>>(); }
    const Table<StructureStaticData>& Structures() const override { return Nothing<Table<StructureStaticData>>(); }
    const Table<AirDefenceStaticData>& AirDefence() const override { return Nothing<Table<AirDefenceStaticData>>(); }
    const Table<MothershipStaticData>& Motherships() const override { return Nothing<Table<MothershipStaticData>>(); }
    const Table<CosmeticsStaticData>& Cosmetics() const override { return Nothing<Table<CosmeticsStaticData>>(); }
    const Table<TrapStaticData>& Traps() const override { return Nothing<Table<TrapStaticData>>(); }
    const Table<KitStaticData>& Kits() const override { return Nothing<Table<KitStaticData>>(); }
    const Table<Model::UpgradePoints>& UpgradePoints() const override { return Nothing<Table<Model::UpgradePoints>>(); }
    const StaticGameConfig* GameConfig() const override { return config ? &*config : nullptr; }
    const StaticGameData* GameData() const override { return nullptr; }
    const List<ShopOffer>& ItemShopOffers() const override { return Nothing<List<ShopOffer>>(); }
    const List<ShopOffer>& ChestShopOffers() const override { return Nothing<List<ShopOffer>>(); }
    const List<InAppOffer>& InAppOffers() const override { return Nothing<List<InAppOffer>>(); }
    const std::vector<std::string>& FullInAppIdList() const override { return Nothing<std::vector<std::string>>(); }
    StaticServerLoadingState LoadingState() const override { return StaticServerLoadingState::Done; }
    const List<DailyReward>& DailyRewards() const override { return Nothing<List<DailyReward>>(); }
    const List<ShopOffer>& UpgradePointsOffers() const override { return Nothing<List<ShopOffer>>(); }

    std::optional<StaticGameConfig> config;
};

/// A world that keeps settings and secrets in a folder.
class KeepingWorld : public TestWorld {
public:
    explicit KeepingWorld(const std::filesystem::path& folder, Assets* assets = nullptr)
        : TestWorld(assets), preferences(folder), secrets(folder) {
        Provide(preferences);
        Provide(secrets);
    }

    Preferences preferences;
    ProtectedStorage secrets;
};

/// Frames of a world in which real sockets have time to do their work, until something has come true.
inline bool FramesUntil(TestWorld& world, const std::function<bool()>& isTrue, float seconds = 0.005f) {
    for (int i = 0; i < 2000; ++i) {
        if (isTrue()) return true;
        world.Frame(seconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

}  // namespace Corvane::Falvora
