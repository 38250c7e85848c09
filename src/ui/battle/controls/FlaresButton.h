#pragma once

#include "ui/battle/controls/ConsumableButton.h"

namespace Corvane::Falvora::UI {

/// Drops decoys.
class FlaresButton : public ConsumableButton {
public:
    using Base = ConsumableButton;
    static void Describe(Type<FlaresButton>& type);

    void OnStart() override;

protected:
    void OnUseConsumable(bool use) override;

private:
    Ref<Rect> _transform;
};

}  // namespace Corvane::Falvora::UI
