#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

/// What the battle pays with premium time. Kept hidden while that can't be bought here.
class BattleRewardPremiumBlock : public Component {
public:
    static void Describe(Type<BattleRewardPremiumBlock>& type) {
        type.Fields<&BattleRewardPremiumBlock::_soft, &BattleRewardPremiumBlock::_experience>();
    }

    void Setup(int soft, int exp, bool /*enabled*/) {
        _soft->SetText(std::to_string(soft));
        _experience->SetText(std::to_string(exp));
    }

private:
    Ref<Text> _soft, _experience;
};

}  // namespace Corvane::Falvora::UI
