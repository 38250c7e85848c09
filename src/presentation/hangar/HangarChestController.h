#pragma once

#include "presentation/hangar/ChestInstance.h"

namespace Corvane::Falvora::Effects {

/// Shows the chest that the player opens, through a camera of its own.
class HangarChestController : public Component {
public:
    static void Describe(Type<HangarChestController>& type) { type.Fields<&HangarChestController::_camera>(); }
    void Init(DollsManager& dollsManager, TablesManager& tablesManager);

    /// It appears, closed, once its model is loaded, in place of the one before.
    void CreateChest(const Chest& chest);
    /// Also one that is still on its way.
    void RemoveChest();
    /// None until a model has come.
    ChestInstance* CurrentChest() const { return _currentChest.Get(); }

    // Without a chest they do nothing.
    void PreopenChest();
    void OpenChest();
    void CloseChest();
    void SpawnItem(const ChestReward& reward);

    void SetupCamera(bool isOn) { _camera->SetActive(isOn); }

private:
    void Show(const Chest& chest, const Template& model);

    Ref<SceneObject> _camera;
    DollsManager* _dollsManager = nullptr;
    TablesManager* _tablesManager = nullptr;
    Ref<ChestInstance> _currentChest;
    int _removals = 0;  // a model that was asked for before the last one comes too late
};

}  // namespace Corvane::Falvora::Effects
