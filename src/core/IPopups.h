#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

enum class UiPanel : int;

/// Where services tell the player something, in whatever scene. Messages wait until they can be shown, equal ones once;
/// the back key closes them if they are `skipable`. Services ask for it by pointer: without it they go on alone.
class IPopups {
public:
    virtual ~IPopups() = default;
    /// `type` is one of the popups. `showReason` goes to those who count how often it is shown.
    virtual void Show(UiPanel type, const std::string& header, const std::string& text, Callback<> onAgree = {},
                      Callback<> onCancellation = {}, const std::string& showReason = {}, bool skipable = true) = 0;
};

}  // namespace Corvane::Falvora::UI
