#pragma once

#include <memory>
#include <vector>

#include "presentation/camera/PlayerCameraViewMode.h"
#include "presentation/camera/PostProcessManager.h"

namespace Corvane::Falvora::Effects {

/// The view modes of the battle camera beside it, and the effects on its picture.
class PlayerCameraSettings : public Component {
public:
    using ViewModeList = std::vector<std::shared_ptr<PlayerCameraViewMode>>;

    static void Describe(Type<PlayerCameraSettings>& type);
    void Init(PostProcessManager& postManager);

    const ViewModeList& GetCameraViewModes() const { return mCameraViewModes; }

    void OnValidate() override;

private:
    Ref<PostProcess> _postProcess;
    ViewModeList mCameraViewModes;
};

}  // namespace Corvane::Falvora::Effects
