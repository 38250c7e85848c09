#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/spawning/SpawnManager.h"
#include "services/favourites/FavoriteAircraftService.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class RespawnUnitItem;
class UIPopupsManager;

/// Shows the player's aircraft while he has none in the air, and counts down. Then the chosen one starts by itself.
class RespawnMenuPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<RespawnMenuPanel>& type);
    void Init(BattleUnitsHolder& unitsHolder, PlayerProfile& playerProfile, ShopViewSettings& viewSetting,
              SpawnManager& spawnManager, RoomManager& roomManager, FavoriteAircraftService& favoriteAircraftService,
              UIPopupsManager& popups);

    void Show(bool animated) override;
    void Hide(bool animated) override;

    /// The choice holds for the rest of the battle. None is ignored.
    void SelectItem(RespawnUnitItem* item);
    /// From the beginning.
    void StartTimer();
    void OnLeaveGameClick() { _roomManager->QuitRoom(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    struct AircraftSlot {
        AircraftSlot(std::shared_ptr<Aircraft> aircraft, const PlayerProfile& profile);

        std::shared_ptr<Aircraft> SlotAircraft;
        int SlotId = 0;  // of the kit that holds it, if any does
    };

    void GenerateItems();
    void GenerateAircraftItems();
    void RemoveItems();
    void SetItemsActive(bool isActive);
    void SetSelectedShip();
    void ChooseByKey();
    RespawnUnitItem* FindItemOfSelectedKit() const;
    void SetupMissionObjective();
    void ShowRemaining(float remaining);
    void Spawn();

    void OnPlayerUpdated(Unit*, Unit& current);
    void OnDie(Unit&) { StartTimer(); }

    Ref<SceneObject> _respawnTimerGroup, _scrollGroup, _missionObjectiveGroup;
    Ref<Text> _respawnTimeText, _missionObjectiveText, _selectAircraftDescriptionText;
    Ref<SceneObject> _leaveGroup;  // hidden, since an aircraft always comes back
    Ref<Text> _leaveTimeText;
    Ref<CircleGraphic> _respawnTimeRing;
    Ref<AudioSource> _tickSource;
    Ref<Rect> _contentRect;
    Ref<RespawnUnitItem> _respawnItemReference;

    BattleUnitsHolder* _unitsHolder = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    SpawnManager* _spawnManager = nullptr;
    RoomManager* _roomManager = nullptr;
    FavoriteAircraftService* _favoriteAircraftService = nullptr;
    UIPopupsManager* _popups = nullptr;

    std::vector<Ref<RespawnUnitItem>> _respawnItems;
    Ref<Unit> _player;
    bool _startTimer = false;
    float _startTimerStamp = 0;
    int _shownSeconds = -1;
    int _selectedShipStaticID = 0;   // the id that the spawn asks for
    int _selectedShipDynamicID = 0;  // the identifier by which favourites are counted
};

}  // namespace Corvane::Falvora::UI
