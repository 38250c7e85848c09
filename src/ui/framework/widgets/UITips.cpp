#include "ui/framework/widgets/UITips.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UITips::Describe(Type<UITips>& type) {
    type.Fields<&UITips::_tipText>();
}

void UITips::OnStart() {
    std::vector<std::string> tips;
    for (int number = 1; number < TIPS_MAX; ++number) {
        const std::string* tip = Localization::Current().Find(FormatText("Tips/Tip{0:D2}", number));
        if (!tip) break;
        tips.push_back(*tip);
    }
    _tipText->SetText(tips.empty() ? "" : Random::Shared().Element(tips));
}

}  // namespace Corvane::Falvora::UI
