#include "ui/framework/StartUiStateManager.h"

namespace Corvane::Falvora::UI {

void StartUiStateManager::OnStart() {
    ChangeState(UiPanel::StartInitializer, UiStateSwitchMode::Instant);
    _analytics->LoadingStep(AnalyticsLoadingStep::START_PRELOADING);
}

}  // namespace Corvane::Falvora::UI
