#include "ui/battle/screens/BattleRewardCommonBlock.h"

#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

static constexpr int HintTextSize = 24;

void BattleRewardCommonBlock::Describe(Type<BattleRewardCommonBlock>& type) {
    using Self = BattleRewardCommonBlock;
    type.Fields<&Self::_soft, &Self::_experience, &Self::_eventCurrency, &Self::_duplicateButton,
                &Self::_experienceRect, &Self::_softRect, &Self::_eventRect>();
    type.Operations<&Self::ShowHintExperience, &Self::ShowHintSoft, &Self::ShowEventPoints,
                    &Self::HandleDuplicateButton>();
}

void BattleRewardCommonBlock::Setup(int soft, int exp, int eventCurrency) {
    _soft->SetText(std::to_string(soft));
    _experience->SetText(std::to_string(exp));
    _eventCurrency->SetText(std::to_string(eventCurrency));
    _duplicateButton->SetActive(false);
    _eventRect->Object().SetActive(eventCurrency != 0);
}

void BattleRewardCommonBlock::ShowHintExperience() {
    ShowHint("Hints/exp_title", "Hints/exp_descr", *_experienceRect, HintPosition::Left);
}

void BattleRewardCommonBlock::ShowHintSoft() {
    ShowHint("Hints/credit_title", "Hints/credit_descr", *_softRect, HintPosition::Right);
}

void BattleRewardCommonBlock::ShowEventPoints() {
    ShowHint("Hints/EventPointTitle", "Hints/EventPointDescr", *_eventRect, HintPosition::Top);
}

void BattleRewardCommonBlock::ShowHint(const char* headerTerm, const char* textTerm, const Rect& anchor,
                                       HintPosition position) {
    _stateManager->ShowHint(Translate(headerTerm), Translate(textTerm), anchor, position, HintTextSize);
}

}  // namespace Corvane::Falvora::UI
