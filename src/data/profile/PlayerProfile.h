#pragma once

#include <memory>
#include <optional>

#include "core/Initializable.h"
#include "data/items/Kit.h"
#include "data/profile/ProfileUpdatedData.h"
#include "data/tables/ChestsTable.h"

namespace Corvane::Falvora {

inline namespace UI {
class IPopups;
}

inline namespace Model {
struct ShopOffer;
struct UserSessionReward;
}  // namespace Model

inline namespace Services {

class AircraftTable;
class AnalyticsService;
class CosmeticsTable;
class DynamicServer;
class ItemKeyMapper;
class KitTable;
class TrapTable;
class WeaponTable;

/// The local player: his balances, his level, and his items as item models. It follows whatever the server tells.
/// Models are made when their item first arrives and renewed in place afterwards, so they may be kept; the lists never
/// shrink. It is `Initialized` as soon as a profile has been applied, and never raises `OnInitialized`.
class PlayerProfile : public Tracked, public Initializable, public IChestOwner {
public:
    PlayerProfile(KitTable& kits, TrapTable& traps, WeaponTable& weapons, CosmeticsTable& cosmetics,
                  DynamicServer& dynamicServer, AircraftTable& aircrafts, ItemKeyMapper& keyMapper,
                  AnalyticsService& analytics);
    void Init(IPopups* popupsManager) { _popupsManager = popupsManager; }
    void Initialize() override;

    int Id() const { return _data->Id; }
    const std::string& Name() const { return _data->Name; }
    int Level() const { return _data->Level; }
    int Mmr() const { return _data->Mmr; }
    int Soft() const { return _data->Soft; }
    int Hard() const { return _data->Hard; }
    int EventMoney() const { return _data->EventMoney; }
    int Experience() const { return _data->Exp; }
    int ExpToLevel() const { return _data->ExpToLevel; }
    int EnchantmentPoints() const { return _data->EnchantmentPoints; }
    int TutorialStep() const { return _data->TutorialStep; }
    int TutorialProgressMarker() const { return _data->TutorialProgressMarker; }
    int64_t LastVisit() const { return _data->LastVisit; }          // Unix seconds; 0 for a new player
    int64_t FreeChestTime() const { return _data->FreeChestTime; }  // Unix seconds
    bool IsDeveloper() const { return _data->IsDeveloper; }
    const ChestGroup& Chests() const { return _data->Chests; }
    const ChestProfileList& UnlimitedChests() const override { return _data->Chests.Unlimited; }
    const CommonPlayerStatistics& CommonStatistics() const { return _data->Statistics; }
    /// Of all his battles.
    const BattleStatistics& Statistics() const { return _data->BattleEventStats; }
    int UserNameChangeAttemptsLeft() const { return _data->RenameCount; }
    const std::vector<AbExperiment>& Experiments() const { return _data->Experiments; }
    /// None if he takes no part in it.
    const AbExperiment* TryGetExperiment(const std::string& name) const { return _data->ExperimentsByName.Find(name); }
    bool HasPremium() const;
    bool IsPayer() const { return _data->Statistics.LastPayStamp > 0; }
    /// Team deathmatches that he has won or lost.
    int TotalPlayCount() const;
    int DailyRewardDay() const;
    int SelectedKitId() const { return _selectedKitId; }
    /// None until the server has told it.
    const std::shared_ptr<Model::UserSessionReward>& UserSessionReward() const { return _sessionReward; }

    /// All that he owns, of whatever kind.
    const std::vector<std::shared_ptr<RawProfileItemData>>& Items() const { return _data->Items; }
    const ItemList<Aircraft>& Aircrafts() const { return *_aircraftModels; }
    bool HasAircraft(int key) const;
    const ItemList<Weapon>& Weapons() const { return *_weaponModels; }
    const ItemList<Cosmetic>& Cosmetics() const { return *_cosmeticModels; }
    const ItemList<Kit>& Kits() const { return *_kitModels; }
    /// Never empty.
    const ItemList<Trap>& Traps() const { return *_trapModels; }
    /// The aircraft that carries the weapon, or none.
    std::shared_ptr<Aircraft> GetWeaponParent(int weaponId) const;
    std::shared_ptr<Aircraft> GetWeaponParent(const Weapon& weapon) const { return GetWeaponParent(weapon.Id()); }

    /// Tells all listeners the last profile once more.
    void UpdateProfile();
    /// Can he pay for so many of it?
    bool HasMoney(const ShopOffer& offer, int count = 1) const;
    int UpgradePointsCount(int typeId) const;
    /// An upgrade has cost so much. Holds until the next profile comes.
    void UpgradeSuccess(int pointsId, int pointsCount);
    /// There is a daily reward that he hasn't seen and collected.
    bool CheckDaily() const;
    void CollectDaily(int day);
    /// The latest that he has reached and hasn't seen.
    std::optional<int> NewLevel() const;
    void CollectLevel();
    /// Some kit has an aircraft with weapons. If not, the player may be told so.
    bool CheckReadyForBattle(bool showPopup) const;

    /// The whole profile is new, or the name.
    Event<> OnUpdated;
    bool IsOfferShown = false;

private:
    template <class T>
    using CopyList = std::vector<std::shared_ptr<T>>;

    void OnUserProfileUpdated(const std::shared_ptr<ProfileUpdatedData>& data);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item);
    void OnLeveledUp(const std::shared_ptr<LevelUp>& levelUp);
    void ForgetNewLevel();
    void OnDailyBonus();
    void OnUsernameChanged(const std::string& username, int attemptsLeft);
    void OnKitSelected(int kitId);
    void OnSessionRewardReceived(const std::shared_ptr<Model::UserSessionReward>& sessionReward);

    void SortItems();
    void UpdateModels();
    void AddAircraft(const std::shared_ptr<AircraftData>& data);
    void LoadSelectedKit();

    // The player's copies, as the last profile brought them.
    CopyList<WeaponData> _weaponsData;
    CopyList<AircraftData> _aircraftsData;
    CopyList<DynamicItemData> _cosmeticsData;
    CopyList<TrapData> _trapsData;
    CopyList<DynamicItemData> _kitsData;

    // Models find each other in these lists, also what comes later.
    std::shared_ptr<ItemList<Aircraft>> _aircraftModels = std::make_shared<ItemList<Aircraft>>();
    std::shared_ptr<ItemList<Weapon>> _weaponModels = std::make_shared<ItemList<Weapon>>();
    std::shared_ptr<ItemList<Cosmetic>> _cosmeticModels = std::make_shared<ItemList<Cosmetic>>();
    std::shared_ptr<ItemList<Kit>> _kitModels = std::make_shared<ItemList<Kit>>();
    std::shared_ptr<ItemList<Trap>> _trapModels = std::make_shared<ItemList<Trap>>();

    Dictionary<int, int> _upgradePoints;  // by kind
    int _selectedKitId = 0;
    std::shared_ptr<Model::UserSessionReward> _sessionReward;
    std::shared_ptr<ProfileUpdatedData> _data = std::make_shared<ProfileUpdatedData>();

    KitTable& _kits;
    TrapTable& _traps;
    WeaponTable& _weapons;
    CosmeticsTable& _cosmetics;
    DynamicServer& _dynamicServer;
    AircraftTable& _aircrafts;
    ItemKeyMapper& _keyMapper;
    AnalyticsService& _analytics;
    IPopups* _popupsManager = nullptr;
};

}  // namespace Services
}  // namespace Corvane::Falvora
