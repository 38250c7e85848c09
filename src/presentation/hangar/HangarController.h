#pragma once

#include <memory>
#include <string>

#include "data/items/Kit.h"
#include "engine/graphics/Material.h"

namespace Corvane::Falvora {

class SkinManager;

inline namespace Model {
class Reward;
}  // namespace Model
inline namespace Services {
class PlayerProfile;
class RewardsManager;
class TablesManager;
}  // namespace Services
inline namespace Tutorial {
class ITutorialProgress;
}
inline namespace Units {
class IEntitiesCreator;
class Unit;
}  // namespace Units

inline namespace Effects {

class DollsManager;
class ItemControl;

/// Shows one aircraft on the hangar's platform, and remembers for all panels of the menu what the player has chosen.
class HangarController : public Component {
public:
    static void Describe(Type<HangarController>& type);
    void Init(RewardsManager& rewardsManager, IEntitiesCreator& entitiesCreator, PlayerProfile& playerProfile,
              TablesManager& tablesManager, DollsManager& dollsManager, SkinManager& skinManager,
              ITutorialProgress& tutorialService);

    // The selection. Panels read and write it; each may be none.
    std::string SelectedSlotId;
    std::shared_ptr<Weapon> SelectedWeapon;
    std::shared_ptr<Aircraft> SelectedAircraft;
    std::shared_ptr<Kit> SelectedKit;

    /// The player's aircraft that stand in no kit, or in the selected one.
    ItemList<Aircraft> AircraftsForSelectedKit() const;
    /// The player's weapons that the selected aircraft carries in the selected slot, or could.
    ItemList<Weapon> GrabWeaponsForSelectedSlot() const;
    /// The shown aircraft has more slots for this weapon than copies of it.
    bool CanBuyMoreForChosenAircraft(const std::shared_ptr<Weapon>& weapon) const;
    /// Of the selected kit, from 1; 0 if the player has no such kit.
    int GetSlotNumber() const;

    /// Selects and shows it, a few frames later. None clears the platform. An owned one that stands there stays.
    void LoadAircraft(std::shared_ptr<Aircraft> aircraft);
    void UnloadAircraft();
    /// None while the platform is empty. One that fades out doesn't count.
    Unit* CurrentUnit() const;
    /// Canopy and bays open, engine idle.
    void SetAircraftCustomizeReady();
    void SetAircraftFlyReady();
    SceneObject* DefaultCameraLookPoint() const { return _defaultLookPoint.Get(); }

    Event<Unit&> AircraftLoaded;      // it stands on the platform, with all its controllers
    Event<Unit&> DestroyingAircraft;  // it is about to go

    // One item by itself, for the panels that have a "ui/parts/ItemView". Loading switches the view on, and the
    // aircraft on the platform fades out as long.
    void LoadItemDoll(const std::shared_ptr<Reward>& reward);
    void LoadItemDoll(const std::shared_ptr<Aircraft>& aircraft);
    void LoadItemDoll(const std::shared_ptr<Weapon>& weapon);
    void SwitchItemView(bool isOn);
    ItemControl& ItemView() const;

    void OnStart() override;
    void OnDestroy() override;

private:
    void OnAircraftLoaded(Unit& unit);
    void PlaceUnit(Unit& unit) const;
    void OnAircraftInitialized(Unit& unit);
    Routine CustomizeNextFrame();
    void SetLook(bool isOpen);
    void ShowOrHideUnit() const;

    Ref<SceneObject> _defaultLookPoint;
    Ref<SceneObject> _spawnPoint;       // the platform
    SkinPattern _dissoveDitherTexture;  // none: the renderer's own noise
    Ref<ItemControl> _itemControl;

    IEntitiesCreator* _entitiesCreator = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    RewardsManager* _rewardsHolder = nullptr;
    DollsManager* _dollsManager = nullptr;
    TablesManager* _tablesManager = nullptr;
    SkinManager* _skinManager = nullptr;
    ITutorialProgress* _tutorialService = nullptr;
    Ref<Unit> _currentUnit;
    RoutineHandle _customizeCoroutine;
    bool _isItemViewOn = false;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
