#pragma once

#include "core/settings/PlayerPreferences.h"
#include "data/DynamicServer.h"
#include "data/StaticGameConfig.h"
#include "engine/keeping/Preferences.h"
#include "engine/ui/Control.h"
#include "net/VessikAccess.h"
#include "presentation/hangar/HangarController.h"
#include "services/shop/ItemShopManager.h"
#include "tests/server/FaultyLine.h"
#include "tests/server/GameRun.h"
#include "units/Unit.h"

namespace Corvane::Falvora {

/// The whole menu with its hangar, against the local server. The player is new, and past the tutorial.
class MenuTest : public Server::ServerTest {
protected:
    static constexpr int AnvilKey = 1002, ThistleKey = 1003;

    MenuTest() { options.hasTutorial = false; }

    /// Until his aircraft stands on the hub. Change `options` before.
    void Enter() {
        Start();
        std::filesystem::create_directory(folder / "device");
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
        ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
        World::Need<Preferences>().SetInt(PlayerPreferences::DAILY_REWARD_DAY, Profile().DailyRewardDay());
        ASSERT_TRUE(AircraftStands());
        run->Wait(0.5f);
        while (run->Popups().AnyActivePopups()) run->PressBack();
    }
    bool AircraftStands() {
        return run->Frames([&] { return Hangar().CurrentUnit() && Hangar().CurrentUnit()->Initialized(); });
    }
    /// None if the server doesn't sell it to him.
    std::shared_ptr<Aircraft> BuyAircraft(int key) {
        std::size_t before = Profile().Aircrafts().size();
        Get<ItemShopManager>().Buy(*Get<ItemShopManager>().GetMerchandise<Aircraft>(key));
        return run->Frames([&] { return Profile().Aircrafts().size() > before; }) ? Profile().Aircrafts().back()
                                                                                  : nullptr;
    }

    /// Through which the game speaks to the server from now on.
    Server::FaultyLine& LayFaultyLine() {
        auto& line = run->game.world.AddPart<Server::FaultyLine>(Address().commands);
        CallAnew(line.Port());
        Get<DynamicServer>().RefreshProfile();
        EXPECT_TRUE(run->Frames([&] { return Get<VessikAccess>().State() == VessikConnectionState::Authorized; }));
        return line;
    }
    void CallAnew(int port) {
        const_cast<StaticGameConfig*>(Get<IStaticDataAccessor>().GameConfig())->Server.Port = port;
        Get<VessikAccess>().Disconnect();
    }
    /// What he asks for with this press is refused after `meanwhile`.
    void Refuse(const std::function<void()>& press, const std::function<void()>& meanwhile = [] {}) {
        auto& line = LayFaultyLine();
        line.holdsCommands = true;
        press();
        ASSERT_TRUE(run->Frames([&] { return line.HasCommand(); }));
        meanwhile();
        line.Refuse(VessikError::CannotPurchase);
        ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); })) << "he is told";
    }

    /// In the current panel.
    SceneObject& Find(const char* name) {
        return *run->Panels()->GetPanel(run->Panels()->CurrentState()).Object().FindBelow(name);
    }
    void Press(const char* name) { run->Tap(*Find(name).GetBelow<Button>()); }

    /// A service of the menu, or of the whole run.
    template <class T>
    T& Get() {
        return run->game.world.scenes->Active().context->Resolve<T>();
    }
    PlayerProfile& Profile() { return Get<PlayerProfile>(); }
    HangarController& Hangar() { return Get<HangarController>(); }

    std::unique_ptr<Server::GameRun> run;
};

}  // namespace Corvane::Falvora
