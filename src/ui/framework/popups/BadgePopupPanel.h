#pragma once

#include "ui/framework/popups/UIPopupRewardsHint.h"

namespace Corvane::Falvora::UI {

/// A hint's bubble that tells how a badge is earned and what it pays.
class BadgePopupPanel : public UIPopupRewardsHint {
public:
    using Base = UIPopupRewardsHint;

    void ShowHint(const std::string& header, const std::string& description, const RewardList& rewards,
                  const Rect& hintButton, HintPosition hintPosition);
};

}  // namespace Corvane::Falvora::UI
