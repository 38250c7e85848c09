#include "data/DataTypes.h"

#include "data/TimeManager.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

void AddDataTypes() {
    KnownTypes::Add<TimeManager>();
}

}  // namespace Corvane::Falvora
