#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"

namespace Corvane::Falvora::Battle::Props {

/// Circles over the battle on its holiday, and is not there on other days.
class ChineseDragon : public Component {
public:
    void Init(IStaticDataAccessor& staticServer) { _staticServer = &staticServer; }

    void OnCreate() override;
    void OnFrame() override;
    static void Describe(Type<ChineseDragon>& type);

private:
    Holidays _enableOnHoliday = Holidays::None;
    float _rotatePerSecondDegrees = 0;
    IStaticDataAccessor* _staticServer = nullptr;
};

}  // namespace Corvane::Falvora::Battle::Props
