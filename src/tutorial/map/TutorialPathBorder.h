#pragma once

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Tutorial {

/// A trigger beside the tutorial's route. The player who flies into it is put back at its checkpoint.
class TutorialPathBorder : public Component {
public:
    static constexpr float MESSAGE_TIME = 3;     // seconds
    static constexpr float REENTRY_SPEED = 138;  // m/s

    static void Describe(Type<TutorialPathBorder>& type) { type.Fields<&TutorialPathBorder::_checkPoint>(); }
    void Init(UiStateManager& uiStateManager) { _uiStateManager = &uiStateManager; }

    void OnTriggerEnter(Collider& other) override;

private:
    Ref<SceneObject> _checkPoint;
    Ref<UiStateManager> _uiStateManager;
};

}  // namespace Corvane::Falvora::Tutorial
