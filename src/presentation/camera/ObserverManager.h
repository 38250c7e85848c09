#pragma once

#include <vector>

#include "core/Initializable.h"
#include "presentation/camera/PlayerCamera.h"

namespace Corvane::Falvora::Effects {

/// A place from which the map is worth a look.
class ObserverPoint : public Component {};

/// Shows the player the map until he is in the air: the camera hangs on one of the points below this object, which
/// circle slowly around it.
class ObserverManager : public Component, public Initializable {
public:
    void Init(PlayerCamera& camera);
    /// Throws InvalidOperationError if there is no point.
    void Initialize() override;

    void OnValidate() override;
    void OnFrame() override;
    static void Describe(Type<ObserverManager>& type);

private:
    static constexpr float TurnSpeed = 1;  // degrees a second

    std::vector<Ref<ObserverPoint>> _observerPoint;
    Ref<PlayerCamera> _camera;
};

}  // namespace Corvane::Falvora::Effects
