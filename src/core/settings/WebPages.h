#pragma once

#include <string>
#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// The addresses of the pages to which the menus lead, authored in "settings/WebPages".
struct WebPages {
    static void Describe(Type<WebPages>& type);
    /// In the system's browser: `WebPages::Open(&WebPages::PrivacyPolicy)`.
    static void Open(std::string WebPages::* page);

    std::string Agreements, PrivacyPolicy, Community, SocialCommunity, VideoChannel, GameServices;
};

}  // namespace Corvane::Falvora
