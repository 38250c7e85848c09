#pragma once

#include "core/LeaklessString.h"

namespace Corvane::Falvora::UI {

/// Writes a distance into the text beside it: "999  M", then "1.0  KM".
class DistanceLabel : public Component {
public:
    void Show(float metres);
    void Clear();

private:
    Text& Label();

    Ref<Text> _label;
    std::string _metres, _kilometres, _decimalMark;  // translated once
    LeaklessString _line;
};

}  // namespace Corvane::Falvora::UI
