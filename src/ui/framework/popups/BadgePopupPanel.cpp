#include "ui/framework/popups/BadgePopupPanel.h"

#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void BadgePopupPanel::ShowHint(const std::string& header, const std::string& description, const RewardList& rewards,
                               const Rect& hintButton, HintPosition hintPosition) {
    _headerText->SetText(header);
    _messageText->SetText(description);
    Base::ShowHint(rewards, hintButton, hintPosition);
}

}  // namespace Corvane::Falvora::UI
