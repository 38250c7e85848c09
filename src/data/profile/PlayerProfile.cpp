/*
 * Holds the player's side of the server's data: items, money, points, selected kit, daily reward
 * and new level. A profile message replaces the raw data, is sorted by table into lists of states,
 * and then updates or creates the item models; listeners are told last. Messages about a single
 * item change its state in place. Initialize must run first, since it subscribes to the server and
 * asks for the first profile. Flags about the daily reward, a new level and the kit are kept in
 * the preferences, with the player's id beside the first two.
 */
#include "data/profile/PlayerProfile.h"

#include <algorithm>

#include "core/IPopups.h"
#include "core/ServerUtcTime.h"
#include "core/UiPanel.h"
#include "core/extensions/NumberExtensions.h"
#include "core/settings/PlayerPreferences.h"
#include "data/DynamicServer.h"
#include "data/tables/AircraftTable.h"
#include "data/tables/EquipmentTables.h"
#include "data/tables/ItemKeyMapper.h"
#include "data/tables/WeaponTable.h"
#include "engine/base/Log.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

namespace {

Preferences& ProfileFlags() {
    return World::Need<Preferences>();
}

/// Others may play on this device, too.
bool IsStoredBy(int player, const char* playerKey) {
    // The default makes a missing entry count as this player's own.
    return ProfileFlags().GetInt(playerKey, player) == player;
}

/// None if no copy has that id.
template <class T>
T* FindCopy(const std::vector<std::shared_ptr<T>>& copies, int id) {
    // The list keeps ownership, so don't hold the pointer beyond a call: SortItems clears the
    // lists.
    auto found = std::ranges::find(copies, id, [](auto& copy) { return copy->Id; });
    return found == copies.end() ? nullptr : found->get();
}

/// Models that exist get their new states; `add` makes those that are missing.
template <class T, class Data, class Add>
void UpdateItemModels(const ItemList<T>& models, const std::vector<std::shared_ptr<Data>>& copies, Add add) {
    for (auto& copy : copies) {
        // Searched anew for every copy, because `add` appends to the same list and may invalidate
        // iterators.
        auto found = std::ranges::find(models, copy->Id, [](auto& model) { return model->Id(); });
        if (found == models.end()) {
            add(copy);
        } else {
            (*found)->Update(copy);
        }
    }
}

}  // namespace

PlayerProfile::PlayerProfile(KitTable& kits, TrapTable& traps, WeaponTable& weapons, CosmeticsTable& cosmetics,
                             DynamicServer& dynamicServer, AircraftTable& aircrafts, ItemKeyMapper& keyMapper,
                             AnalyticsService& analytics)
    : _kits(kits),
      _traps(traps),
      _weapons(weapons),
      _cosmetics(cosmetics),
      _dynamicServer(dynamicServer),
      _aircrafts(aircrafts),
      _keyMapper(keyMapper),
      _analytics(analytics) {}

void PlayerProfile::Initialize() {
    ForgetNewLevel();  // he may have seen it on another device; if not, the server tells of it again
    _dynamicServer.OnUserProfileUpdated.Subscribe(this, &PlayerProfile::OnUserProfileUpdated);
    _dynamicServer.OnItemUpdated.Subscribe(this, &PlayerProfile::OnItemUpdated);
    _dynamicServer.LeveledUp.Subscribe(this, &PlayerProfile::OnLeveledUp);
    _dynamicServer.OnDailyBonus.Subscribe(this, &PlayerProfile::OnDailyBonus);
    _dynamicServer.OnUsernameChange.Subscribe(this, &PlayerProfile::OnUsernameChanged);
    _dynamicServer.OnKitSelected.Subscribe(this, &PlayerProfile::OnKitSelected);
    _dynamicServer.OnSessionRewardReceived.Subscribe(this, &PlayerProfile::OnSessionRewardReceived);
    _dynamicServer.UpdateUserProfile();
    // Called directly too, in case the bonus was announced before the subscription.
    OnDailyBonus();
    _dynamicServer.GetRouletteItems();
}

bool PlayerProfile::HasPremium() const {
    // Strictly later: in the very second of PremiumDate premium is over.
    return _data->PremiumDate > ServerUtcTime::Seconds();
}

int PlayerProfile::TotalPlayCount() const {
    int count = 0;
    for (BattleEvent event : {BattleEvent::StandartTeamDeathMatchWin, BattleEvent::StandartTeamDeathMatchLose}) {
        // A result without an entry adds nothing: 3 wins and no entry for losses give 3.
        if (const int* battles = Statistics().Find(event)) count = IntExtensions::SaturatedSum(count, *battles);
    }
    return count;
}

int PlayerProfile::DailyRewardDay() const {
    return _dynamicServer.Day();
}

std::shared_ptr<Aircraft> PlayerProfile::GetWeaponParent(int weaponId) const {
    for (auto& aircraft : Aircrafts()) {
        for (auto& [slotId, weapon] : aircraft->Weapons) {
            // Slots may be empty, hence the test before the id is read.
            if (weapon && weapon->Id() == weaponId) return aircraft;
        }
    }
    return nullptr;
}

// Just asks; the answer arrives in OnUserProfileUpdated.
void PlayerProfile::UpdateProfile() {
    _dynamicServer.UpdateUserProfile();
}

bool PlayerProfile::HasAircraft(int key) const {
    // Aircrafts() has to return a reference to one list, since iterators of two copies can't be
    // compared.
    return std::ranges::find(Aircrafts(), key, &Aircraft::Key) != Aircrafts().end();
}

bool PlayerProfile::HasMoney(const ShopOffer& offer, int count) const {
    // Widened before multiplying: 3 pieces at 1,000,000,000 cost 3,000,000,000, more than a 32-bit
    // int holds. A count below 1 is priced as 1.
    int64_t price = int64_t(std::max(count, 1)) * offer.Price;
    switch (offer.Currency) {
        case ShopCurrency::Soft:
            return Soft() >= price;
        case ShopCurrency::Hard:
            return Hard() >= price;
        case ShopCurrency::Pvp:
            return false;
    }
    Log::Error("Unexpected currency: " + EnumToText(offer.Currency));
    return false;
}

int PlayerProfile::UpgradePointsCount(int typeId) const {
    const int* count = _upgradePoints.Find(typeId);
    return count ? *count : 0;
}

// Takes spent points off at once: of 10 points, spending 4 leaves 6. The amount is widened before
// its sign is turned, as the lowest int has no positive counterpart. An unknown kind is ignored.
void PlayerProfile::UpgradeSuccess(int pointsId, int pointsCount) {
    int* count = _upgradePoints.Find(pointsId);
    if (!count) return;
    *count = IntExtensions::SaturatedSum(*count, -int64_t{pointsCount});
    // A profile that is told once more must not bring the points back.
    for (UpgradePointsCounter& points : _data->UpgradePoints) {
        if (points.GroupID == pointsId) points.Count = *count;
    }
}

bool PlayerProfile::CheckDaily() const {
    const int day = DailyRewardDay();
    // Seen needs both the same player and the same day: with day 3 stored, day 3 counts as seen
    // and day 4 doesn't.
    const bool wasSeen = IsStoredBy(Id(), PlayerPreferences::DAILY_REWARD_PLAYER) &&
                         day == ProfileFlags().GetInt(PlayerPreferences::DAILY_REWARD_DAY);
    // Day 0 means that no reward waits.
    return day != 0 && !wasSeen;
}

void PlayerProfile::CollectDaily(int day) {
    // Noted before the server is told, so that OnDailyBonus can repeat the request if it gets
    // lost.
    ProfileFlags().SetInt(PlayerPreferences::DAILY_REWARD_DAY, day);
    ProfileFlags().SetInt(PlayerPreferences::DAILY_REWARD_PLAYER, Id());
    _dynamicServer.CollectDailyReward();
}

bool PlayerProfile::CheckReadyForBattle(bool showPopup) const {
    // One kit with an armed aircraft is enough; kits may be empty, so the aircraft is tested
    // first.
    if (std::ranges::any_of(Kits(), [](auto& kit) { return kit->Aircraft && kit->Aircraft->HasWeapons(); }))
        return true;
    if (showPopup && _popupsManager) _popupsManager->Show(UiPanel::PopupMessage, "", Translate("UIBlockedVehicle"));
    return false;
}

void PlayerProfile::OnUserProfileUpdated(const std::shared_ptr<ProfileUpdatedData>& data) {
    _data = data;
    _initialized = true;
    // The order matters: the models take their states from the sorted lists, and the kit choice is
    // checked against the kits.
    SortItems();
    UpdateModels();
    // Assigned, not added, so the same profile arriving twice leaves the counts unchanged.
    for (auto& points : _data->UpgradePoints) _upgradePoints[points.GroupID] = points.Count;
    _analytics.UpdateGlobalData(*this);
    LoadSelectedKit();
    // Last, so that listeners find models, points and kit up to date.
    OnUpdated();
}

void PlayerProfile::SortItems() {
    // The lists are rebuilt from nothing, while the models live on and receive the new states in
    // UpdateModels.
    _weaponsData.clear();
    _aircraftsData.clear();
    _cosmeticsData.clear();
    _trapsData.clear();
    _kitsData.clear();
    for (auto& item : _data->Items) {
        TableId table = _keyMapper.GetTableIdForItem(item->Key);
        switch (table) {
            case TableId::Aircrafts:
                _aircraftsData.push_back(std::make_shared<AircraftData>(_aircrafts.GetStaticData(item->Key), item));
                break;
            case TableId::Weapons:
                _weaponsData.push_back(std::make_shared<WeaponData>(_weapons.GetStaticData(item->Key), item));
                break;
            case TableId::Cosmetics:
                _cosmeticsData.push_back(std::make_shared<DynamicItemData>(_cosmetics.GetStaticData(item->Key), item));
                break;
            case TableId::Traps:
                _trapsData.push_back(std::make_shared<TrapData>(_traps.GetStaticData(item->Key), item));
                break;
            case TableId::Kits:
                _kitsData.push_back(std::make_shared<DynamicItemData>(_kits.GetStaticData(item->Key), item));
                break;
            case TableId::Motherships:
            case TableId::Structures:
                break;
            default:
                Log::Information("Unexpected table id: " + EnumToText(table));
        }
    }
}

/// What sits in others' slots comes before them.
void PlayerProfile::UpdateModels() {
    UpdateItemModels(*_cosmeticModels, _cosmeticsData,
                     [this](auto& data) { _cosmeticModels->push_back(_cosmetics.GetCosmetics(data)); });
    UpdateItemModels(*_trapModels, _trapsData, [this](auto& data) { _trapModels->push_back(_traps.GetTrap(data)); });
    // A player without traps gets the default one, if there is one. Once added it keeps the list
    // from being empty, so this doesn't repeat.
    if (_trapModels->empty()) {
        if (auto trap = _traps.GetDefaultTrap(-1)) _trapModels->push_back(trap);
    }
    UpdateItemModels(*_weaponModels, _weaponsData, [this](auto& data) {
        _weaponModels->push_back(std::make_shared<Weapon>(_weapons.GetStaticData(data->Key), data, _cosmeticModels));
    });
    UpdateItemModels(*_aircraftModels, _aircraftsData, [this](auto& data) { AddAircraft(data); });
    UpdateItemModels(*_kitModels, _kitsData,
                     [this](auto& data) { _kitModels->push_back(_kits.GetKit(data, _aircraftModels)); });
}

void PlayerProfile::AddAircraft(const std::shared_ptr<AircraftData>& data) {
    // UpdateModels has brought weapons, traps and cosmetics up to date by now, so the aircraft is
    // given current lists.
    auto aircraft = std::make_shared<Aircraft>(_aircrafts.GetStaticData(data->Key), data, _weaponModels, _trapModels,
                                               _cosmeticModels);
    _aircraftModels->push_back(aircraft);
    // Equipped, but in no place: the server has to put that right.
    if (aircraft->Equipped() && aircraft->EquippedAt() < 1) _dynamicServer.SetEquipped(aircraft->Id(), false);
}

void PlayerProfile::LoadSelectedKit() {
    // A saved choice counts while the player still has that kit: with 12 saved and kits 5 and 8
    // owned, 5 is selected. Without kits it is 0. The preference itself stays as it was.
    _selectedKitId = ProfileFlags().GetInt(PlayerPreferences::SELECTED_KIT);
    if (_selectedKitId != 0 && FindCopy(_kitsData, _selectedKitId)) return;
    _selectedKitId = _kitsData.empty() ? 0 : _kitsData.front()->Id;
}

void PlayerProfile::OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item) {
    // The key decides which list to search, the id which copy in it.
    TableId table = _keyMapper.GetTableIdForItem(item->Key);
    DynamicItemData* copy = nullptr;
    switch (table) {
        case TableId::Aircrafts:
            copy = FindCopy(_aircraftsData, item->Id);
            break;
        case TableId::Weapons:
            copy = FindCopy(_weaponsData, item->Id);
            break;
        case TableId::Cosmetics:
            copy = FindCopy(_cosmeticsData, item->Id);
            break;
        case TableId::Kits:
            copy = FindCopy(_kitsData, item->Id);
            break;
        case TableId::Motherships:
        case TableId::Structures:
        case TableId::Traps:
            return Log::Error("Dynamic data update not implemented");
        default:
            return Log::Error("Unexpected table id: " + EnumToText(table));
    }
    if (copy) {
        // Changes the state in place, so the models that share it needn't be given another.
        copy->Update(item);
    } else {
        Log::Error("The player has no item " + std::to_string(item->Id));
    }
}

void PlayerProfile::OnLeveledUp(const std::shared_ptr<LevelUp>& levelUp) {
    // Set ahead of the profile requested below, so the new level shows without waiting for it.
    _data->Level = levelUp->NewLevel;
    Preferences& flags = ProfileFlags();
    // The first unseen level goes under one key and later ones under the other: rises to 4, 5 and
    // 6 leave 4 and 6.
    flags.SetInt(flags.Has(PlayerPreferences::LEVEL_UPDATED_STORAGE_KEY)
                     ? PlayerPreferences::LEVEL_UPDATE_TOPMOST_STORAGE_KEY
                     : PlayerPreferences::LEVEL_UPDATED_STORAGE_KEY,
                 levelUp->NewLevel);
    flags.SetInt(PlayerPreferences::LEVEL_UPDATED_PLAYER, Id());
    _dynamicServer.UpdateUserProfile();
}

std::optional<int> PlayerProfile::NewLevel() const {
    if (!IsStoredBy(Id(), PlayerPreferences::LEVEL_UPDATED_PLAYER)) return std::nullopt;
    const Preferences& flags = ProfileFlags();
    // The topmost is looked up first, so after 4 and 6 the answer is 6.
    for (const char* key :
         {PlayerPreferences::LEVEL_UPDATE_TOPMOST_STORAGE_KEY, PlayerPreferences::LEVEL_UPDATED_STORAGE_KEY}) {
        if (flags.Has(key)) return flags.GetInt(key);
    }
    return std::nullopt;
}

void PlayerProfile::ForgetNewLevel() {
    // Both must go, or NewLevel would still report the one left.
    ProfileFlags().Delete(PlayerPreferences::LEVEL_UPDATED_STORAGE_KEY);
    ProfileFlags().Delete(PlayerPreferences::LEVEL_UPDATE_TOPMOST_STORAGE_KEY);
}

void PlayerProfile::CollectLevel() {
    ForgetNewLevel();
    _dynamicServer.CollectLevelReward();
}

/// He has collected today's reward, and yet it waits: his word was lost on the way, perhaps in an earlier run.
void PlayerProfile::OnDailyBonus() {
    if (DailyRewardDay() != 0 && !CheckDaily()) _dynamicServer.CollectDailyReward();
}

void PlayerProfile::OnUsernameChanged(const std::string& username, int attemptsLeft) {
    _data->Name = username;
    _data->RenameCount = attemptsLeft;
    OnUpdated();
}

void PlayerProfile::OnKitSelected(int kitId) {
    // Saved as well, because LoadSelectedKit reads the choice from the preferences with each
    // profile.
    _selectedKitId = kitId;
    ProfileFlags().SetInt(PlayerPreferences::SELECTED_KIT, kitId);
}

void PlayerProfile::OnSessionRewardReceived(const std::shared_ptr<Model::UserSessionReward>& sessionReward) {
    _sessionReward = sessionReward;
}

}  // namespace Corvane::Falvora::Services
