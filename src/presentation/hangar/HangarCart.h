#pragma once

#include <vector>

#include "presentation/effects/Dissolver.h"

namespace Corvane::Falvora::Effects {

/// A trolley that holds one weapon between its clamps. The weapon fades in and out with it.
class HangarCart : public Component {
public:
    static void Describe(Type<HangarCart>& type);

    /// Carries a copy of the model in place of what it had; none leaves it empty. The clamps open by that many metres.
    void LoadItem(const SceneObject* item, float forceptsWidth, bool showForcepts);
    /// The copy, or none.
    SceneObject* Item() const { return _item.Get(); }
    SceneObject* GetAttachPoint() const { return _attachPoint.Get(); }
    /// It is hidden until it is told otherwise.
    void SetHidden(bool hidden) { _dissolver->SetHidden(hidden); }

    void OnCreate() override;

private:
    void RemoveItem();

    Ref<SceneObject> _attachPoint;
    std::vector<Ref<SceneObject>> _forceptsLeft, _forceptsRight;
    std::vector<Vector3> _defaultForceptsLeftPosition, _defaultForceptsRightPosition;
    Ref<Dissolver> _dissolver;
    Ref<SceneObject> _item;
};

}  // namespace Corvane::Falvora::Effects
