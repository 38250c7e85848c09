#include "presentation/hangar/HangarCart.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects {

static void PlaceClamps(const std::vector<Ref<SceneObject>>& clamps, const std::vector<Vector3>& closed, float shift,
                        bool isShown) {
    for (std::size_t i = 0; i < clamps.size(); ++i) {
        clamps[i]->SetActive(isShown);
        clamps[i]->SetLocalPosition(closed[i] + Axis::Right * shift);
    }
}

void HangarCart::Describe(Type<HangarCart>& type) {
    using Self = HangarCart;
    type.Fields<&Self::_attachPoint, &Self::_forceptsLeft, &Self::_forceptsRight, &Self::_dissolver>();
}

void HangarCart::OnCreate() {
    for (auto& clamp : _forceptsLeft) _defaultForceptsLeftPosition.push_back(clamp->LocalPosition());
    for (auto& clamp : _forceptsRight) _defaultForceptsRightPosition.push_back(clamp->LocalPosition());
}

void HangarCart::LoadItem(const SceneObject* item, float forceptsWidth, bool showForcepts) {
    RemoveItem();
    if (item) {
        _item = &GetWorld().Instantiate(*item, {.parent = _attachPoint.Get(), .local = Pose()});
        _dissolver->RegisterChild(_item->Add<Dissolver>());
    }
    PlaceClamps(_forceptsLeft, _defaultForceptsLeftPosition, forceptsWidth, item && showForcepts);
    PlaceClamps(_forceptsRight, _defaultForceptsRightPosition, -forceptsWidth, item && showForcepts);
}

void HangarCart::RemoveItem() {
    if (!_item) return;
    auto& dissolver = *_item->Get<Dissolver>();
    _dissolver->UnregisterChild(dissolver);
    dissolver.OnHidden.Subscribe(_item.Get(), &SceneObject::Destroy);
    dissolver.Hide();
    _item = nullptr;
}

}  // namespace Corvane::Falvora::Effects
