#pragma once

#include "engine/scene/Layers.h"
#include "ui/battle/awareness/sights/MissileCrosshairBase.h"

namespace Corvane::Falvora::UI {

/// Lays a mark on the ground where a bomb would land.
class BombCrosshair : public MissileCrosshairBase {
public:
    using Base = MissileCrosshairBase;
    static void Describe(Type<BombCrosshair>& type);

    void Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player) override;
    /// Shows or hides the mark.
    void StateCrosshair(bool show);

    void OnStep() override;
    void OnDisable() override { StateCrosshair(false); }
    void OnDestroy() override;

private:
    std::optional<Vector3> FindContactPoint(const Units::Unit& player) const;

    std::shared_ptr<Template> mBombGroundCrosshairReference;
    std::vector<std::string> mShootrayMask;  // names of the layers that stop a bomb
    int mCheckIteration = 20;
    float _stepSize = 0.5f;  // seconds of the fall

    Ref<SceneObject> _bombGroundCrosshair;
    Layers::Mask _layers = 0;
};

}  // namespace Corvane::Falvora::UI
