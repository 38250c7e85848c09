#include "data/items/Aircraft.h"

#include "data/items/ItemSlotIds.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

Aircraft::Aircraft(std::shared_ptr<const Model::AircraftStaticData> staticData,
                   std::shared_ptr<AircraftData> dynamicData, ItemSet<Weapon> weaponsSet, ItemSet<Model::Trap> trapsSet,
                   ItemSet<Cosmetic> cosmeticsSet)
    : ItemModel(std::move(staticData), std::move(dynamicData)),
      PrefabPath("Dolls/Planes/" + ResourcesName()),
      _weaponsSet(std::move(weaponsSet)),
      _cosmeticsSet(std::move(cosmeticsSet)),
      _trapsSet(std::move(trapsSet)) {
    DynamicData()->OnUpdated.Subscribe(this, &Aircraft::OnDataUpdated);
    Update();
}

void Aircraft::Update() {
    _triesOn = false;
    bool isChanged = false;
    for (const std::string& slotId : StaticData()->SlotIds) {
        if (ItemSlotIds::IsWeaponSlot(slotId)) isChanged |= Store(Weapons, slotId, GetWeapon(slotId));
        if (ItemSlotIds::IsCosmeticSlot(slotId)) isChanged |= Store(Cosmetics, slotId, GetCosmetic(slotId));
        if (ItemSlotIds::IsTrapSlot(slotId)) Trap = GetTrap();
    }
    if (isChanged) OnUpdated();
}

void Aircraft::Update(std::shared_ptr<AircraftData> dynamicData) {
    const bool isRefitted = dynamicData->AsRawProfileItemData().Slots != DynamicData()->AsRawProfileItemData().Slots;
    DynamicData()->OnUpdated.Unsubscribe(this, &Aircraft::OnDataUpdated);
    SetDynamicData(std::move(dynamicData));
    DynamicData()->OnUpdated.Subscribe(this, &Aircraft::OnDataUpdated);
    if (isRefitted || !_triesOn) Update();  // the same once more takes nothing off
}

std::shared_ptr<Model::Trap> Aircraft::GetTrap() const {
    return _trapsSet && !_trapsSet->empty() ? _trapsSet->front() : nullptr;
}

void Aircraft::SetTemporaryWeapon(std::shared_ptr<Weapon> weapon, const std::string& slotId) {
    auto* current = Weapons.Find(slotId);
    if ((current ? *current : nullptr) == weapon) return;
    Weapons[slotId] = std::move(weapon);
    _triesOn = true;
    OnUpdated();
}

void Aircraft::SetTemporaryCosmetic(std::shared_ptr<Cosmetic> cosmetic, const std::string& slotId) {
    auto* current = Cosmetics.Find(slotId);
    if ((current ? *current : nullptr) == cosmetic) return;
    Cosmetics[slotId] = std::move(cosmetic);
    _triesOn = true;
    OnUpdated();
}

void Aircraft::SetTemporaryTrap(std::shared_ptr<Model::Trap> trap) {
    if (Trap == trap) return;
    Trap = std::move(trap);
    _triesOn = true;
    OnUpdated();
}

std::shared_ptr<Aircraft> Aircraft::Clone() const {
    auto definition = std::static_pointer_cast<const Model::AircraftStaticData>(StaticData());
    return std::make_shared<Aircraft>(definition, AircraftDynamicData().Clone(), _weaponsSet, _trapsSet, _cosmeticsSet);
}

int Aircraft::GetAircraftIdentifier() const {
    int inventoryId = AircraftDynamicData().InventoryId;
    return inventoryId != 0 ? inventoryId : Id();
}

std::string Aircraft::Role() const {
    return Translate(RoleKey());
}
std::string Aircraft::LongDescription() const {
    return Translate(std::string(TRANSLATION_PREFIX) + ResourcesName() + "LongDesc");
}

int Aircraft::SkinId() const {
    return ContentOf(ItemSlotIds::PLANE_SKIN);
}
int Aircraft::LabelId() const {
    return ContentOf(ItemSlotIds::PLANE_LABEL);
}
int Aircraft::EngineFireId() const {
    return ContentOf(ItemSlotIds::ENGINE_FIRE);
}
const std::vector<int>& Aircraft::AvailableSkins() const {
    return KeysAllowedIn(ItemSlotIds::PLANE_SKIN);
}
const std::vector<int>& Aircraft::AvailableLabels() const {
    return KeysAllowedIn(ItemSlotIds::PLANE_LABEL);
}
const std::vector<int>& Aircraft::AvailableEngineFires() const {
    return KeysAllowedIn(ItemSlotIds::ENGINE_FIRE);
}

bool Aircraft::HasWeapons() const {
    for (auto& [slotId, weapon] : Weapons) {
        if (weapon && !weapon->Name().empty()) return true;
    }
    return false;
}

}  // namespace Corvane::Falvora::Model
