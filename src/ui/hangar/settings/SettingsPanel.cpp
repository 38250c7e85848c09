/*
 * Opens web pages from the buttons of the settings panel; each operation only names its page and
 * leaves the opening to WebPages.
 */
#include "ui/hangar/settings/SettingsPanel.h"

#include "core/settings/WebPages.h"

namespace Corvane::Falvora::UI {

void SettingsPanel::Describe(Type<SettingsPanel>& type) {
    type.Operations<&SettingsPanel::OpenCommunityPage, &SettingsPanel::OpenVideoChannel>();
}

void SettingsPanel::OpenCommunityPage() {
    WebPages::Open(&WebPages::Community);
}

void SettingsPanel::OpenVideoChannel() {
    WebPages::Open(&WebPages::VideoChannel);
}

}  // namespace Corvane::Falvora::UI
