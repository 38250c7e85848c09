#include "core/settings/WebPages.h"

#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {

void WebPages::Describe(Type<WebPages>& type) {
    using Self = WebPages;
    type.Fields<&Self::Agreements, &Self::PrivacyPolicy, &Self::Community, &Self::SocialCommunity, &Self::VideoChannel,
                &Self::GameServices>();
}

void WebPages::Open(std::string WebPages::* page) {
    auto pages = World::Current().GetAssets().Load<WebPages>("settings/WebPages");
    if (pages) World::Need<IDevice>().OpenAddress(*pages.*page);
}

}  // namespace Corvane::Falvora
