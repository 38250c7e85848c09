#include "units/UnitsManager.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora::Units {

static void GiveUnitItsData(Unit& unit, std::shared_ptr<UnitData> data, std::string_view kind, int itemKey,
                            UnitControlType controlType, int userId) {
    unit.SetData(std::move(data));
    unit.Data()->Status().userId = userId;
    unit.Data()->Status().controlType = controlType;
    unit.Object().SetName("Unit " + std::to_string(userId) + " [" + std::string(kind) + " " + std::to_string(itemKey) +
                          " - " + EnumToText(controlType) + "]");
}

UnitsManager::UnitsManager(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager, std::string_view unitTemplate)
    : _coroutineRunner(coroutineRunner),
      _dollsManager(dollsManager),
      _unitTemplate(World::Current().GetAssets().Load<Template>(unitTemplate)) {
    if (!_unitTemplate) throw InvalidOperationError("There is no template " + std::string(unitTemplate));
}

Unit& UnitsManager::CreateUnit() {
    return World::Current().Instantiate<Unit>(*_unitTemplate);
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType, int userId) {
    GiveUnitItsData(result, std::make_shared<AircraftUnitData>(aircraft), "Aircraft", aircraft->Key(), controlType,
                    userId);
    _dollsManager.LoadDoll(*aircraft, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Structure> structure, UnitControlType controlType,
                            int userId) {
    GiveUnitItsData(result, std::make_shared<StructureUnitData>(structure), "Structure", structure->Key(), controlType,
                    userId);
    _dollsManager.LoadDoll(*structure, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<AirDefence> airDefence, UnitControlType controlType,
                            int userId) {
    GiveUnitItsData(result, std::make_shared<AirDefenceUnitData>(airDefence), "AirDefence", airDefence->Key(),
                    controlType, userId);
    _dollsManager.LoadDoll(*airDefence, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Mothership> mothership, MothershipModel model,
                            UnitControlType controlType, int userId) {
    GiveUnitItsData(result, std::make_shared<MothershipUnitData>(mothership), "Mothership", mothership->Key(),
                    controlType, userId);
    _dollsManager.LoadDoll(*mothership, model, StartWithDoll(result));
}

DollsManager::DollCallback UnitsManager::StartWithDoll(Unit& unit) {
    return {this, [this, unit = Ref(&unit)](const DollsManager::Doll& model) {
                _coroutineRunner.StartLocalCoroutine(StartUnit(unit, model));
            }};
}

Routine UnitsManager::StartUnit(Ref<Unit> unit, DollsManager::Doll model) {
    co_await NextFrame();
    if (unit.IsDestroyed()) co_return;
    if (!model) {
        Log::Error(unit->Object().Name() + " has no visual model");
        co_return;
    }
    unit->SetDoll(*model);
    co_await NextFrame();
    if (unit.IsDestroyed()) co_return;
    UnitInitializer::InitUnit(*unit, unit->Data()->Status().controlType);
    unit->Init();
    if (unit.IsDestroyed()) co_return;  // by somebody who was told
    OnUnitCreated(*unit);
}

}  // namespace Corvane::Falvora::Units
