#include "services/application/MenuPerformance.h"

namespace Corvane::Falvora {

void MenuPerformance::OnDestroy() {
    _analytics->LogLobbyPerformance(_metrics->AverageFps(), _metrics->LowerQuartileFps(), _metrics->GetMedianFps(),
                                    _metrics->SpikesPerMinute());
}

}  // namespace Corvane::Falvora
