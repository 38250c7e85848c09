#include "battle/entities/NetworkRoles.h"
#include "engine/graphics/ParticleSystem.h"
#include "presentation/destruction/DestructionPoint.h"
#include "tests/battle/CombatTest.h"

namespace Corvane::Falvora {
namespace {

using Destruction = CombatTest;

TEST_F(Destruction, ThePlayersAircraftBurnsFromItsLastPointOnAndSparksAtHits) {
    const auto fires = [&] {
        std::string burning;
        for (const Ref<DestructionPoint>& point : player.DataHolder().DestructionPoints())
            burning += point->Object().GetBelow<ParticleSystem>()->IsPlaying() ? 'x' : '.';
        return burning;
    };
    const auto sparks = [&] {
        return std::ranges::count(player.Object().Children(), "Bang", [](auto& child) { return child->Name(); });
    };
    EXPECT_EQ(fires(), "...");
    for (const char* expected : {"..x", ".xx"}) {
        player.EventsManager().Hit(MakeHit(501, 0.3f * Status(player).MaxHealth()));
        world.Frame();
        EXPECT_EQ(fires(), expected);
        EXPECT_EQ(sparks(), 1) << "no more than five times a second";
    }
    player.EventsManager().Repair(5000);
    Seconds(1);
    EXPECT_EQ(fires(), "...");
    EXPECT_EQ(sparks(), 0);
}

TEST_F(Destruction, OthersSmokeAlsoWhenTheirHealthComesFromElsewhere) {
    Unit& remote = Place(501, 0, 100, UnitControlType::AircraftRemote);
    for (auto [health, smokes] : {std::pair{0.8f, false}, {0.79f, true}, {1, false}, {0.5f, true}}) {
        Status(remote).SetCurrentHealth(health * Status(remote).MaxHealth());
        world.Frame();
        EXPECT_EQ(remote.Object().FindChild("Fire")->IsActive(), smokes) << health;
    }
    const Ref<SceneObject> smoke = remote.Object().FindChild("Fire");
    ChangeControl(remote, UnitControlType::AircraftBot, true);
    world.Frame();
    EXPECT_TRUE(smoke && smoke->IsActive()) << "it hangs in the air, whoever flies him";
}

TEST_F(Destruction, GunsSmokeThemselvesRatherThanTheAirAboveThem) {
    static Assets gameAssets("assets");
    for (std::string model :
         {"AirDefence/FlakGun", "AirDefence/GroundLauncher", "Structures/DeckGun", "Structures/DeckLauncher"}) {
        const auto& gun = *world.Instantiate(*gameAssets.Load<Template>("Dolls/" + model)).Get<DollDataHolder>();
        const Bounds solid = gun.Collider()->WorldBounds();
        const float smoke = gun.DamagedSmokeEffect()->Root().LocalPosition().y;  // above the gun's origin
        EXPECT_GT(smoke, solid.center.y) << model;
        EXPECT_LT(smoke, solid.Highest().y) << model;
    }
}

TEST_F(Destruction, TheDeadExplodeWhereTheyAreSeenAndTheirPiecesFlyOnForFifteenSeconds) {
    const Ref<Unit> ahead = &Place(501, 0, 300), behind = &Place(503, 180, 100);
    Flight(*behind).AirSpeed = {0, 0, -200};
    behind->Suicide(1);
    EXPECT_TRUE(Named("Bang").empty());
    const Ref<SceneObject> piece = Named("Piece").at(0);
    ahead->Suicide(1);
    EXPECT_EQ(Named("Bang").size(), 1u);
    Seconds(1);
    EXPECT_FALSE(ahead || behind);
    EXPECT_TRUE(piece->GetBelow<ParticleSystem>()->IsPlaying());
    EXPECT_NEAR(piece->Position().z, 60, 50) << "it has flown through the player";
    EXPECT_EQ(Lost(player), 0);
    Seconds(13.9f);
    EXPECT_TRUE(piece);
    Seconds(0.3f);
    EXPECT_FALSE(piece);
}

TEST_F(Destruction, WhoHasNoSkullForHelloweenExplodesAsUsual) {
    tables.data.gameConfig.Server.Holiday = Holidays::Helloween;
    Place(501, 0, 300).Suicide(1);
    EXPECT_EQ(Named("Bang").size(), 1u);
}

TEST_F(Destruction, AUnitWhoseExplosionFailsIsRemovedAllTheSame) {
    ExpectExceptions();
    const Ref<Unit> victim = &Place(501, 0, 300);
    Named("Explosions").at(0)->Destroy();
    world.Frame();
    victim->Suicide(1);
    world.Frame();
    EXPECT_FALSE(victim);
    EXPECT_EQ(units().GetUnits().size(), 1u);
}

TEST_F(Destruction, ThePoolTakesBackWhatIsOverAndGivesItOutAgain) {
    auto& pool = context.Resolve<ExplosionsPool>();
    const auto bang = TestModels().Load<Template>("Effects/Bang");
    SceneObject *first = &pool.Spawn(*bang, {}), *second = &pool.Spawn(*bang, {});
    EXPECT_NE(first, second);
    world.Frames(2);
    const auto& sprites = Graphics::Current().LastFrame().sprites;
    EXPECT_NE(sprites.end()[-1].position, sprites.end()[-4].position) << "each has its own shape";
    Seconds(1);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(&pool.Spawn(*bang, {{1, 2, 3}}), first);
    world.Frame();
    EXPECT_EQ(first->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(first->Get<ParticleSystem>()->ParticleCount(), 3);
}

}  // namespace
}  // namespace Corvane::Falvora
