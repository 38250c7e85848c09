#include "ui/battle/awareness/DistanceLabel.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

Text& DistanceLabel::Label() {
    if (!_label) {
        _label = Get<Text>();
        _decimalMark = Translate("Hud/DecimalMark");
        _metres = ToUpper(Translate("Hud/Metres"));
        _kilometres = ToUpper(Translate("Hud/Kilometres"));
    }
    return *_label;
}

void DistanceLabel::Show(float metres) {
    Text& label = Label();
    _line.Clear();
    if (metres < 1000) {
        _line.Append(std::lround(metres)).Append("  ").Append(_metres);
    } else {
        const int64_t tenths = std::lround(metres / 100);
        _line.Append(tenths / 10).Append(_decimalMark).Append(tenths % 10).Append("  ").Append(_kilometres);
    }
    label.SetText(_line.ToString());
}

void DistanceLabel::Clear() {
    Label().SetText("");
}

}  // namespace Corvane::Falvora::UI
