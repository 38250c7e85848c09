#pragma once

#include "data/GameServerInterfaces.h"
#include "engine/platform/DesktopPlatform.h"
#include "services/analytics/AnalyticsService.h"
#include "services/analytics/AttributionAnalyticsPartner.h"
#include "services/analytics/EventAnalyticsPartner.h"
#include "services/analytics/SocialAnalyticsPartner.h"
#include "services/quests/QuestService.h"
#include "tests/data/GameServerTest.h"
#include "ui/framework/UiStateManagersContainer.h"

namespace Corvane::Falvora {

/// The services around the economy, with a server and partners in the test's hands.
class MetaGameTest : public GameServerTest {
protected:
    MetaGameTest() {
        world.Provide<IDevice>(platform.device);
        platform.AddTo(context);
        context.AddInstance(updater);
        context.AddInstance(channel);
        context.AddInstance(server).As<IProfileManager>().As<ICommonNetworkManager>().As<IShopAccessor>();
        context.AddInstance(profile);
        context.AddInstance<IStaticDataAccessor>(tables.data);
        context.AddInstance(tables.manager);
        context.Add<PartnerSettings>();
        context.Add<CoreSettings>();
        context.Add<Gateways>();
        context.Add<UiStateManagersContainer>();
        context.Add<QuestService>();
        context.Add<AnalyticsService>().Inject<&AnalyticsService::CreatePartners>();
    }
    ~MetaGameTest() override { context.Dispose(); }

    /// One for the whole test.
    template <class T>
    T& Get() {
        if (!context.Has<T>()) context.Add<T>();
        return context.Resolve<T>();
    }

    /// What the partners heard since the last call, without the player's own parameters.
    std::vector<std::string> Told() {
        std::vector<std::string> calls(platform.record.Calls().begin(), platform.record.Calls().end());
        for (std::string& call : calls) call = call.substr(0, call.find(" _profileID="));
        platform.record.Clear();
        return calls;
    }

    DesktopPlatform& platform = world.AddPart<DesktopPlatform>();
    Context context{"MAIN"};
};

}  // namespace Corvane::Falvora
