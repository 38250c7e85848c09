/*
 * Logs an item key without a definition and returns, leaving the result to the caller.
 */
#include "data/tables/ItemTable.h"

#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

void ReportMissingItem(int key) {
    Log::Error("No static data for item with key " + std::to_string(key));
}

}  // namespace Corvane::Falvora::Services
