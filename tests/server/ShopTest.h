#pragma once

#include "data/DynamicServer.h"
#include "tests/server/MenuPanelsTest.h"

namespace Corvane::Falvora {

/// The menu, for tests that buy.
class ShopTest : public MenuPanelsTest {
protected:
    /// Until the server has answered all that was sent before.
    void AwaitServer() {
        bool hasAnswered = false;
        Tracked listener;
        Get<DynamicServer>().OnRouletteItemsReceived.Subscribe(
            &listener, [&](const ChestRewardList&, int) { hasAnswered = true; });
        Get<DynamicServer>().GetRouletteItems();
        ASSERT_TRUE(run->Frames([&] { return hasAnswered; }));
    }
};

}  // namespace Corvane::Falvora
