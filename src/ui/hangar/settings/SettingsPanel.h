#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The settings of this device, in tabs. Each tab keeps at once what the player changes.
class SettingsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<SettingsPanel>& type);

    void OpenCommunityPage();
    void OpenVideoChannel();
};

}  // namespace Corvane::Falvora::UI
