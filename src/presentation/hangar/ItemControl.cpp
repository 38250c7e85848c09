/*
 * Shows one item at a time to a camera that draws into a texture. Each LoadItemDoll asks for a
 * model and gives Expect's callback along; when the model comes, Show scales and places it by the
 * preset for its kind, and Wear paints it if it is an aircraft. A request number keeps late models
 * out. Init must come before the first load, and it also creates the rotator that turns the item
 * each frame while the view is on.
 */
#include "presentation/hangar/ItemControl.h"

#include <algorithm>

#include "data/items/ItemSlotIds.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/MeshCollider.h"
#include "engine/scene/World.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/hangar/Showpiece.h"

namespace Corvane::Falvora::Effects {

namespace {

constexpr int PictureSize = 1024;  // pixels

/// How large a model is from corner to corner, and how far above its root the part lies that says so.
struct Measure {
    float size = 0, height = 0;
};

Measure MeasureAircraft(const SceneObject& model) {
    Measure largest;
    // The largest collider stands for the whole aircraft, and its height is kept so that Show can
    // centre the view on it.
    for (MeshCollider* collider : model.GetAllBelow<MeshCollider>()) {
        // This is the diagonal of the box: 12 by 3 by 4 gives 13.
        float size = Length(collider->GetMesh()->Box().Size());
        if (size > largest.size) largest = {size, collider->Object().LocalPosition().y};
    }
    return largest;
}

Measure MeasureWeapon(const SceneObject& model) {
    // A weapon is measured by its largest visible part. Its height stays 0, so Show leaves its
    // root at the preset's position.
    Measure largest;
    for (MeshRenderer* renderer : model.GetAllBelow<MeshRenderer>())
        largest.size = std::max(largest.size, Length(renderer->WorldBounds().Size()));
    return largest;
}

}  // namespace

void ItemPreset::Describe(Type<ItemPreset>& type) {
    using Self = ItemPreset;
    type.Fields<&Self::ItemType, &Self::ItemPosition, &Self::ItemRotation, &Self::ItemScale, &Self::CameraPosition,
                &Self::CameraRotation, &Self::ViewRotation, &Self::MeshScaler>();
}

void ItemControl::Describe(Type<ItemControl>& type) {
    using Self = ItemControl;
    type.Fields<&Self::_camera, &Self::_viewer, &Self::_presets, &Self::_rotationSpeed, &Self::_defaultRotationSpeed>();
}

void ItemControl::Init(DollsManager& dollsManager, TablesManager& tablesManager, SkinManager& skinManager) {
    _dollsManager = &dollsManager;
    _tablesManager = &tablesManager;
    _skinManager = &skinManager;
    _rotator.emplace(_rotationSpeed, _defaultRotationSpeed);
}

void ItemControl::OnCreate() {
    _camera->target = std::make_shared<RenderTexture>(PictureSize, PictureSize);
}

std::shared_ptr<const Texture> ItemControl::Picture() const {
    return _camera->target;
}

void ItemControl::SetTouched(bool isTouched) {
    if (_rotator) _rotator->IsRectangleTouched = isTouched;
}

void ItemControl::SwitchItemView(bool isOn) {
    _updating = isOn;
    _viewer->SetActive(isOn);
}

void ItemControl::OnFrame() {
    // What turns is this object, and the item turns with it as its child.
    if (_updating && _rotator) _rotator->Rotate(Object());
}

void ItemControl::LoadItemDoll(const Reward& reward) {
    OfferItemType kind = RewardTypeMethods::GetItemType(reward, *_tablesManager);
    std::shared_ptr<Aircraft> aircraft;
    // Only an aircraft can wear a skin, so for other rewards the pointer stays empty.
    if (kind == OfferItemType::Aircraft && reward.ItemData)
        aircraft = _tablesManager->AirctaftTable().GetDefaultAircraft(*reward.ItemData);
    // Expect reads the aircraft during this call and keeps only the name of its skin, so the local
    // object may be gone when the model comes.
    RewardTypeMethods::GetDoll(reward, *_dollsManager, *_tablesManager, Expect(kind, aircraft.get()));
}

void ItemControl::LoadItemDoll(const Aircraft& aircraft) {
    _dollsManager->LoadDoll(aircraft, Expect(OfferItemType::Aircraft, &aircraft));
}

void ItemControl::LoadItemDoll(const Weapon& weapon) {
    _dollsManager->LoadDoll(weapon, Expect(OfferItemType::Weapon, nullptr));
}

DollsManager::DollCallback ItemControl::Expect(OfferItemType kind, const Aircraft* skinned) {
    // The old item goes at once, so the view is empty while the new one loads.
    if (_itemDoll) _itemDoll->Destroy();
    auto found = std::ranges::find(_presets, kind, &ItemPreset::ItemType);
    // There must be at least one preset, because the first stands in for kinds that have none. The
    // callback gets its own copy.
    ItemPreset preset = found == _presets.end() ? _presets.front() : *found;
    const auto* skin = skinned ? skinned->Cosmetics.Find(std::string(ItemSlotIds::PLANE_SKIN)) : nullptr;
    // A skin that is put on comes first, then the aircraft's own name. A weapon gets an empty
    // name, which means no painting.
    std::string skinName = skin && *skin ? (*skin)->ResourcesName() : skinned ? skinned->ResourcesName() : "";

    // Each request takes the next number. If request 3 is followed by 4 before its model comes, 3
    // no longer equals _lastRequest and that model is ignored.
    return {this, [this, preset, skinName, request = ++_lastRequest](const DollsManager::Doll& model) {
                if (!model || request != _lastRequest) return;
                Show(*model, preset);
                if (!skinName.empty()) Wear(skinName);
            }};
}

void ItemControl::Show(const Template& model, const ItemPreset& preset) {
    Pose pose{preset.ItemPosition, FromEulerDegrees(preset.ItemRotation)};
    _itemDoll = &GetWorld().Instantiate(model, {.parent = &Object(), .local = pose});
    Showpiece::Prepare(*_itemDoll);

    // The template is measured, not the copy, so the pose given to the copy doesn't enter into it.
    Measure measure = model.Get<AircraftDollDataHolder>() ? MeasureAircraft(model) : MeasureWeapon(model);
    // A model of size 10 with a MeshScaler of 2 is scaled by 0.2. If nothing could be measured, it
    // keeps its size, which also avoids a division by zero.
    float scale = measure.size > 0 ? preset.MeshScaler / measure.size : 1;
    // The height shrinks with the model: 1.5 at a scale of 0.2 lowers it by 0.3, which brings the
    // measured part to the preset's position.
    _itemDoll->SetLocalPosition(preset.ItemPosition - Axis::Up * (scale * measure.height));
    _itemDoll->SetLocalScale(Vector3(scale));

    _camera->Object().SetLocalPosition(preset.CameraPosition);
    _camera->Object().SetLocalRotation(FromEulerDegrees(preset.CameraRotation));
    // This also undoes the turning of the item before, so each one starts from the preset's angle.
    Object().SetLocalRotation(FromEulerDegrees(preset.ViewRotation));
}

void ItemControl::Wear(const std::string& skinName) {
    // Show must have run first, since the skin goes onto the copy that it made.
    auto* model = _itemDoll->Get<AircraftDollDataHolder>();
    _skinManager->LoadSkin(skinName, {model, [model](const SkinManager::Skin& skin) {
                                          if (skin) Showpiece::Paint(*model, skin);
                                      }});
}

}  // namespace Corvane::Falvora::Effects
