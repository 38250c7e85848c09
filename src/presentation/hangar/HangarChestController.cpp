/*
 * Loads a chest's model and puts one chest at a time below this object, then passes the player's
 * steps on to it. CreateChest first removes the old chest, and Show builds the new one when its
 * model comes. Until then there is no current chest, and calls to open or close it are lost, not
 * kept for later. Init must come first.
 */
#include "presentation/hangar/HangarChestController.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects {

void HangarChestController::Init(DollsManager& dollsManager, TablesManager& tablesManager) {
    _dollsManager = &dollsManager;
    _tablesManager = &tablesManager;
}

void HangarChestController::CreateChest(const Chest& chest) {
    RemoveChest();
    // The count is taken after RemoveChest has raised it. If one chest is asked for at 5 and the
    // next at 6, the first model finds 5 against 6 and is dropped. A plain RemoveChest cancels a
    // load in the same way.
    _dollsManager->LoadDoll(chest, {this, [this, chest, removals = _removals](const DollsManager::Doll& model) {
                                        if (model && removals == _removals) Show(chest, *model);
                                    }});
}

void HangarChestController::Show(const Chest& chest, const Template& model) {
    _currentChest = &GetWorld().Instantiate<ChestInstance>(model, {.parent = &Object()});
    _currentChest->Initialize(chest, *_dollsManager, *_tablesManager);
    _currentChest->Close();
}

void HangarChestController::RemoveChest() {
    ++_removals;
    if (_currentChest) _currentChest->Object().Destroy();
    _currentChest = nullptr;
}

void HangarChestController::PreopenChest() {
    if (_currentChest) _currentChest->Preopen();
}

void HangarChestController::OpenChest() {
    if (_currentChest) _currentChest->Open();
}

void HangarChestController::CloseChest() {
    if (_currentChest) _currentChest->Close();
}

void HangarChestController::SpawnItem(const ChestReward& reward) {
    if (!_currentChest) return Log::Error("no cest");
    _currentChest->SpawnItem(reward);
}

}  // namespace Corvane::Falvora::Effects
