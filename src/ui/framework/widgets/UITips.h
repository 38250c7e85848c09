#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// Gives the player one of the tips "Tips/Tip01", "Tips/Tip02" and so on while he waits.
class UITips : public Component {
public:
    static constexpr int TIPS_MAX = 25;  // one more than are looked for
    static void Describe(Type<UITips>& type);

    void OnStart() override;

private:
    Ref<Text> _tipText;
};

}  // namespace Corvane::Falvora::UI
