#include "ui/battle/screens/RespawnMenuPanel.h"

#include <algorithm>

#include "data/DisplayTexts.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/screens/RespawnUnitItem.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

static constexpr int TickingSeconds = 3;

static bool Holds(const Kit& kit, const Aircraft& aircraft) {
    return kit.Aircraft && kit.Aircraft->GetAircraftIdentifier() == aircraft.GetAircraftIdentifier();
}

RespawnMenuPanel::AircraftSlot::AircraftSlot(std::shared_ptr<Aircraft> aircraft, const PlayerProfile& profile)
    : SlotAircraft(std::move(aircraft)) {
    auto kit = std::ranges::find_if(profile.Kits(), [&](auto& kit) { return Holds(*kit, *SlotAircraft); });
    if (kit != profile.Kits().end()) SlotId = (*kit)->Id();
}

void RespawnMenuPanel::Describe(Type<RespawnMenuPanel>& type) {
    using Self = RespawnMenuPanel;
    type.Fields<&Self::_respawnTimerGroup, &Self::_scrollGroup, &Self::_missionObjectiveGroup, &Self::_respawnTimeText,
                &Self::_missionObjectiveText, &Self::_selectAircraftDescriptionText, &Self::_respawnTimeRing,
                &Self::_tickSource, &Self::_contentRect, &Self::_respawnItemReference, &Self::_leaveGroup,
                &Self::_leaveTimeText>();
    type.Operations<&Self::OnLeaveGameClick>();
}

void RespawnMenuPanel::Init(BattleUnitsHolder& unitsHolder, PlayerProfile& playerProfile, ShopViewSettings& viewSetting,
                            SpawnManager& spawnManager, RoomManager& roomManager,
                            FavoriteAircraftService& favoriteAircraftService, UIPopupsManager& popups) {
    _unitsHolder = &unitsHolder;
    _playerProfile = &playerProfile;
    _viewSettings = &viewSetting;
    _spawnManager = &spawnManager;
    _roomManager = &roomManager;
    _favoriteAircraftService = &favoriteAircraftService;
    _popups = &popups;
}

void RespawnMenuPanel::OnCreate() {
    Base::OnCreate();
    GenerateItems();
}

void RespawnMenuPanel::Show(bool animated) {
    Base::Show(animated);
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &RespawnMenuPanel::OnPlayerUpdated);
    if (Unit* player = _unitsHolder->Player()) OnPlayerUpdated(nullptr, *player);
    StartTimer();
    SetSelectedShip();
    SetupMissionObjective();
    _respawnTimerGroup->SetActive(true);
    _leaveGroup->SetActive(false);
    SetItemsActive(true);
}

void RespawnMenuPanel::Hide(bool animated) {
    Base::Hide(animated);
    _unitsHolder->OnPlayerUpdated.Unsubscribe(this, &RespawnMenuPanel::OnPlayerUpdated);
    _missionObjectiveGroup->SetActive(false);
}

void RespawnMenuPanel::SetupMissionObjective() {
    _missionObjectiveText->SetText(
        Utility::GetMissionObjectiveDescription(_roomManager->GameMode(), _roomManager->GetCountToWin()));
    _missionObjectiveGroup->SetActive(true);
}

void RespawnMenuPanel::OnPlayerUpdated(Unit*, Unit& current) {
    if (_player) _player->EventsManager().OnDie.Unsubscribe(this, &RespawnMenuPanel::OnDie);
    _player = &current;
    current.EventsManager().OnDie.Subscribe(this, &RespawnMenuPanel::OnDie);
}

// ---- the list ----

void RespawnMenuPanel::GenerateItems() {
    RemoveItems();
    _respawnItemReference->Object().SetActive(false);
    if (!_spawnManager->HasAircraftOverride()) GenerateAircraftItems();
}

void RespawnMenuPanel::GenerateAircraftItems() {
    const auto player = _roomManager->TryGetPlayer(_playerProfile->Id());
    if (!player) return Log::Error("No player with id" + std::to_string(_playerProfile->Id()));

    // He may have disarmed them all during the search, and then flies one as it is.
    const bool isArmed = std::ranges::any_of(player->Aircrafts(), [](auto& each) { return each->HasWeapons(); });
    std::vector<AircraftSlot> slots;
    for (auto& aircraft : player->Aircrafts())
        if (aircraft->HasWeapons() || !isArmed) slots.emplace_back(aircraft, *_playerProfile);
    std::ranges::stable_sort(slots, {}, &AircraftSlot::SlotId);

    for (const AircraftSlot& slot : slots) {
        auto& item = GetWorld().Instantiate<RespawnUnitItem>(_respawnItemReference->Object(),
                                                             {.parent = &_contentRect->Object()});
        item.Setup(slot.SlotAircraft, *_viewSettings, *this);
        item.Object().SetActive(true);
        _respawnItems.push_back(&item);
    }
}

void RespawnMenuPanel::RemoveItems() {
    for (auto& item : _respawnItems) item->Object().Destroy();
    _respawnItems.clear();
}

/// With the line that invites him to choose.
void RespawnMenuPanel::SetItemsActive(bool isActive) {
    const bool mayChoose = isActive && !_respawnItems.empty();
    _scrollGroup->SetActive(mayChoose);
    _selectAircraftDescriptionText->Object().SetActive(mayChoose);
}

// ---- the choice ----

void RespawnMenuPanel::SetSelectedShip() {
    if (_respawnItems.empty()) return;
    if (_playerProfile->Kits().empty()) Log::Error("Kits list length = 0");

    for (auto& item : _respawnItems) {
        if (_selectedShipStaticID != 0 && item->GetData()->Id() == _selectedShipStaticID) return SelectItem(item.Get());
    }
    RespawnUnitItem* ofKit = FindItemOfSelectedKit();
    SelectItem(ofKit ? ofKit : _respawnItems.front().Get());
}

RespawnUnitItem* RespawnMenuPanel::FindItemOfSelectedKit() const {
    const auto& kits = _playerProfile->Kits();
    if (kits.empty()) return nullptr;
    const auto selected = std::ranges::find(kits, _playerProfile->SelectedKitId(), &Kit::Id);
    const Kit& kit = selected == kits.end() ? *kits.front() : **selected;
    for (auto& item : _respawnItems)
        if (Holds(kit, *item->GetData())) return item.Get();
    return nullptr;
}

void RespawnMenuPanel::SelectItem(RespawnUnitItem* item) {
    if (!item) return;
    for (auto& each : _respawnItems) each->SetSelect(each.Get() == item);
    _selectedShipStaticID = item->GetData()->Id();
    _selectedShipDynamicID = item->GetData()->GetAircraftIdentifier();
}

/// With the keys that choose a weapon in flight.
void RespawnMenuPanel::ChooseByKey() {
    if (_popups->AnyActivePopups()) return;
    static const NameId Keys[] = {"Secondary1", "Secondary2", "Secondary3", "Secondary4", "Secondary5", "Special"};
    for (std::size_t i = 0; i < std::min(std::size(Keys), _respawnItems.size()); ++i)
        if (Input::Current().WentDown(Keys[i])) SelectItem(_respawnItems[i].Get());
}

// ---- the countdown ----

void RespawnMenuPanel::StartTimer() {
    _startTimerStamp = Time::Now();
    _startTimer = true;
}

void RespawnMenuPanel::OnFrame() {
    if (!_startTimer || !_roomManager->Started()) return;
    ChooseByKey();
    const float remaining = std::max(_roomManager->RespawnTime() - (Time::Now() - _startTimerStamp), 0.0f);
    ShowRemaining(remaining);
    if (remaining > 0) return;

    _startTimer = false;
    _respawnTimerGroup->SetActive(false);
    SetItemsActive(false);
    Spawn();
}

void RespawnMenuPanel::ShowRemaining(float remaining) {
    _respawnTimeRing->SetFillAmount(remaining > 0 ? remaining / _roomManager->RespawnTime() : 0);
    const int seconds = int(remaining);
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _respawnTimeText->SetText(std::to_string(seconds));
    if (seconds < TickingSeconds) _tickSource->Play();
}

void RespawnMenuPanel::Spawn() {
    const int playerId = _playerProfile->Id();
    _spawnManager->Spawn(_selectedShipStaticID, UnitControlType::AircraftUser, playerId,
                         _roomManager->GetPlayerTeam(playerId));
    _favoriteAircraftService->ReportAircraftUsed(_selectedShipDynamicID);
}

}  // namespace Corvane::Falvora::UI
