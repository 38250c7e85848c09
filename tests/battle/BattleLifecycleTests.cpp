#include "battle/modes/GameModeActivation.h"
#include "net/TaurelService.h"
#include "tests/battle/BattleRulesTest.h"

namespace Corvane::Falvora {
namespace {

class BattleLifecycleTest : public BattleRulesTest, public ITutorialTriggers {
protected:
    BattleLifecycleTest() {
        context.Add<TaurelService>();
        driver.InitBattleManager(context.Resolve<TaurelService>(), server, nullptr, this);
    }

    bool HandleTutorialTrigger(TutorialTriggerType type, const std::string&) override {
        triggers.push_back(type);
        return false;
    }

    BattleLifecycleManager& driver = context.Resolve<BattleLifecycleManager>();
    std::vector<TutorialTriggerType> triggers;
};

TEST_F(BattleLifecycleTest, OnlineItWaitsForTheRoomAndThenForTheStart) {
    const auto state = std::make_shared<RoomEventData>(*rooms.RoomData());
    state->State = RoomState::Wait;
    rooms.FinishOffline();
    rooms.Initialize();
    battleSettings.Online = true;

    driver.Initialize();
    EXPECT_EQ(Commands().size(), 1u) << "the scene has loaded";
    server.OnRoomEvent(state);
    EXPECT_FALSE(driver.Initialized());
    EXPECT_TRUE(driver.Running());
    server.OnRoomStart();
    EXPECT_TRUE(driver.Initialized());

    for (int userId : {501, 500, 500}) {
        Create(userId, {0, 1000, 0}, userId == 500 ? UnitControlType::AircraftUser : UnitControlType::AircraftBot);
        Start();
        EXPECT_EQ(triggers, std::vector(userId == 500 ? 1 : 0, TutorialTriggerType::PlayerSpawn));
    }
}

TEST_F(BattleLifecycleTest, OfTheServersErrorsOnlyALostConnectionEndsTheBattle) {
    server.OnError(VessikError::FailedToJoinRoom, "");
    EXPECT_TRUE(rooms.IsInRoom());
    server.OnError(static_cast<VessikError>(9998), "");
    EXPECT_FALSE(rooms.IsInRoom());
}

TEST_F(BattleLifecycleTest, SceneryMayBelongToOneModeOrToAllOthers) {
    for (auto [mode, isTeamDeathmatch] :
         {std::pair(VessikRoomType::BeginnerTdm, true), {VessikRoomType::DeathMatch, false}}) {
        rooms.RoomConnectionData()->Type = mode;
        SceneObject& scenery = world.Instantiate(*TestModels().Load<Template>("ModeScenery"));
        EXPECT_EQ(scenery.FindChild("ForTeams")->IsActive(), isTeamDeathmatch);
        EXPECT_EQ(scenery.FindChild("ForOthers")->IsActive(), !isTeamDeathmatch);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
