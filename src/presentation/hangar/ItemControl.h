#pragma once

#include <optional>
#include <vector>

#include "core/SkinManager.h"
#include "core/scene/ScreenItemViewRotator.h"
#include "data/rewards/RewardTypeMethods.h"
#include "presentation/dolls/DollsManager.h"

namespace Corvane::Falvora::Effects {

/// How one kind of item is shown by itself. Rotations are degrees.
struct ItemPreset {
    static void Describe(Type<ItemPreset>& type);

    OfferItemType ItemType = OfferItemType::Default;
    Vector3 ItemPosition{0}, ItemRotation{0}, ItemScale{1};
    Vector3 CameraPosition{0}, CameraRotation{0};
    Vector3 ViewRotation{0};
    float MeshScaler = 1;  // metres from corner to corner, whatever its true size
};

/// Films one aircraft or weapon, far from the hangar, while it turns slowly or under the player's finger.
class ItemControl : public Component {
public:
    using InitIsNotInjection = ItemControl;
    static void Describe(Type<ItemControl>& type);
    void Init(DollsManager& dollsManager, TablesManager& tablesManager, SkinManager& skinManager);

    /// Off, it keeps its model.
    void SwitchItemView(bool isOn);
    // In place of what is shown, or still on its way.
    void LoadItemDoll(const Reward& reward);
    void LoadItemDoll(const Aircraft& aircraft);
    void LoadItemDoll(const Weapon& weapon);

    /// What the camera sees, with nothing behind the item.
    std::shared_ptr<const Texture> Picture() const;
    /// The player has a finger on the picture.
    void SetTouched(bool isTouched);

    void OnCreate() override;
    void OnFrame() override;

private:
    /// Clears the view, and gives what shows the model when it comes.
    DollsManager::DollCallback Expect(OfferItemType kind, const Aircraft* skinned);
    void Show(const Template& model, const ItemPreset& preset);
    void Wear(const std::string& skinName);

    Ref<Camera> _camera;
    Ref<SceneObject> _viewer;
    std::vector<ItemPreset> _presets;  // the first serves kinds without one
    float _rotationSpeed = 5, _defaultRotationSpeed = 0.005f;

    bool _updating = false;
    std::optional<ScreenItemViewRotator> _rotator;
    DollsManager* _dollsManager = nullptr;
    TablesManager* _tablesManager = nullptr;
    SkinManager* _skinManager = nullptr;
    Ref<SceneObject> _itemDoll;
    int _lastRequest = 0;
};

}  // namespace Corvane::Falvora::Effects
