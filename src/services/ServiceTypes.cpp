/*
 * Adds MenuPerformance to KnownTypes when AddServiceTypes is called.
 */
#include "services/ServiceTypes.h"

#include "engine/scene/Template.h"
#include "services/application/MenuPerformance.h"

namespace Corvane::Falvora {

void AddServiceTypes() {
    KnownTypes::Add<MenuPerformance>();
}

}  // namespace Corvane::Falvora
