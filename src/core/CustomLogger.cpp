#include "core/CustomLogger.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Utilities {

void CustomLogger::Log(std::string_view text) const {
    Kite::Log::Information(FormatText("[{0:0000.000} | {1}] : {2}", Time::Now(), _nestingClass, text));
}

}  // namespace Corvane::Falvora::Utilities
