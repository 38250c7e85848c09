#include "presentation/dolls/StructureDollDataHolder.h"

namespace Corvane::Falvora::Units {

void StructureDollDataHolder::Describe(Type<StructureDollDataHolder>& type) {
    type.Fields<&StructureDollDataHolder::_turret, &StructureDollDataHolder::_barrel>();
}

}  // namespace Corvane::Falvora::Units
