#pragma once

#include "ui/battle/awareness/sights/MissileCrosshairBase.h"

namespace Corvane::Falvora::UI {

/// Missiles that find their own way need no more than their pictures.
class MissilesCrosshair : public MissileCrosshairBase {
public:
    using Base = MissileCrosshairBase;
};

}  // namespace Corvane::Falvora::UI
