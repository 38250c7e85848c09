#pragma once

#include "battle/bots/BotManager.h"
#include "battle/modes/DeathmatchBattle.h"
#include "battle/spawning/SpawnManager.h"
#include "data/TimeManager.h"
#include "tests/battle/BattleTest.h"

namespace Corvane::Falvora {

/// The battle in the empty sky, with spawn points and a clock for those who bring units into it.
class BattleRulesTest : public BattleTest {
protected:
    BattleRulesTest() {
        context.AddInstance<IRoomNetworkManager>(server);
        context.AddInstance(timer);
        context.Add<BotManager>();
        spawns.Initialize();
    }

    /// Whom the server gives to this client to fly.
    void ListBots(std::initializer_list<int> ids) {
        auto list = std::make_shared<BotsData>();
        for (int id : ids) list->Bots.push_back({.Id = id});
        server.OnBotsListReceived(list);
    }
    void Wait(float seconds) {
        for (int i = 0; i < int(seconds * 10 + 0.5f); ++i) world.Frame(0.1f);
    }

    TimeManager& timer = world.Create("TimeManager").Add<TimeManager>();
    SpawnManager& spawns = world.Instantiate<SpawnManager>(
        *TestModels().Load<Template>("Spawning"), {.beforeInjection = [this](SceneObject& map) { Offer(map); }});

private:
    void Offer(SceneObject& map) {
        context.AddInstance(*map.Get<SpawnManager>());
        context.Add<DeathmatchBattle>().As<BattleLifecycleManager>();
    }
};

}  // namespace Corvane::Falvora
