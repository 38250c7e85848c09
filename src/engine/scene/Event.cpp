#include "engine/scene/Event.h"

#include "engine/base/Log.h"

namespace Kite {

void LogFailedCallback(const std::type_info& owner) {
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Exception(TypeName(owner) + ": " + KindOf(error) + ": " + error.what());
    } catch (...) {
        Log::Exception(TypeName(owner) + ": unknown failure");
    }
}

}  // namespace Kite
