#include "core/CoreTypes.h"

#include "core/CoroutineRunner.h"
#include "core/CustomLogger.h"
#include "core/SceneLoader.h"
#include "core/scene/Optimizer.h"
#include "core/scene/PostProcessController.h"
#include "core/scene/PostProcessOptimizer.h"
#include "core/scene/SmallComponents.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

void AddCoreTypes() {
    KnownTypes::Add<CoroutineRunner>();
    KnownTypes::Add<EnableDisableLog>();
    KnownTypes::Add<SceneLoader>();
    KnownTypes::Add<Optimizer>();
    KnownTypes::Add<PostProcessController>();
    KnownTypes::Add<PostProcessOptimizer>();
    KnownTypes::Add<FPS60, RotationPerFrame, ToggleOnAndOff, SyncCameras, TestCompression, ReferencedFrom,
                    ClearRegionServerCache>();
}

}  // namespace Corvane::Falvora
