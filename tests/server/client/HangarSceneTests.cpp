#include "battle/weapons/WeaponEquipBase.h"
#include "data/StaticGameData.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/anim/Animator.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/ShaderGlobals.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/hangar/HangarCart.h"
#include "presentation/hangar/HangarCartSystem.h"
#include "presentation/hangar/HangarChestController.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "tests/server/MenuTest.h"

namespace Corvane::Falvora {
namespace {

class HangarScene : public MenuTest {
protected:
    HangarCart* CartOf(const char* slot) {
        return Get<HangarCartSystem>().GetCartWithSlot(slot).at(0)->Object().GetBelow<HangarCart>();
    }
    SceneObject& Rig() { return Get<SmoothOrbitCam>().Object(); }
    float Yaw() { return ToEulerDegrees(Rig().Rotation()).y; }
    void Drag() {
        run->game.input.FingerDown(1, {500, 400});
        for (float x : {500, 550, 600, 650}) {
            run->game.input.FingerMove(1, {x, 400});
            run->Frame();
        }
        run->game.input.FingerUp(1, {650, 400});
        run->Frame();
    }
};

TEST_F(HangarScene, EveryAircraftStandsOnTheGroundAndTakesThePlaceOfTheLast) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    Ref<Unit> own = Hangar().CurrentUnit();
    Hangar().LoadAircraft(Hangar().SelectedAircraft);
    EXPECT_EQ(Hangar().CurrentUnit(), own.Get());

    for (auto& merchandise : Get<ItemShopManager>().GetAllAircraftMerchandises()) {
        Hangar().LoadAircraft(merchandise.Item);
        ASSERT_TRUE(AircraftStands());
        run->Frame();
        auto& model = *Hangar().CurrentUnit()->AircraftDataHolder();
        EXPECT_EQ(model.Animator()->GetInteger("CanopyState"), 2);
        for (auto& wheel : model.ShadowPoints()) EXPECT_NEAR(wheel->Position().y, 0, 0.03f) << merchandise.Item->Name();
    }
    EXPECT_FALSE(own) << "it has faded out";

    auto inShop = Hangar().SelectedAircraft;
    Hangar().LoadAircraft(inShop);
    Ref<Unit> unfinished = Hangar().CurrentUnit();
    EXPECT_FALSE(unfinished->Initialized()) << "what nobody owns is made anew";
    Hangar().LoadAircraft(nullptr);
    EXPECT_TRUE(unfinished.IsDestroyed());
    EXPECT_EQ(Hangar().CurrentUnit(), nullptr);
    EXPECT_EQ(run->log.Count(LogLevel::Error), 0);
}

TEST_F(HangarScene, CartsFollowTheWeaponsAndALateModelIsNotShown) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    Aircraft& aircraft = *Hangar().SelectedAircraft;
    EXPECT_TRUE(CartOf("3")->Get<Dissolver>()->IsHidden());
    Get<HangarCartSystem>().SetCartsHidden(false);
    EXPECT_FALSE(CartOf("1")->Item()->Get<Dissolver>()->IsHidden());
    EXPECT_TRUE(CartOf("1")->Object().FindBelow("FrontLeftClamp")->IsActive());
    EXPECT_FALSE(CartOf("Cannon")->Object().FindBelow("FrontLeftClamp")->IsActive());
    EXPECT_EQ(CartOf("3")->Item(), nullptr);
    EXPECT_EQ(CartOf("Special"), nullptr) << "it has no such slot";

    Hangar().SelectedSlotId = "1";
    EXPECT_EQ(Hangar().GrabWeaponsForSelectedSlot(), ItemList<Weapon>{aircraft.GetWeapon("1")});
    Hangar().SelectedSlotId = "3";
    EXPECT_TRUE(Hangar().GrabWeaponsForSelectedSlot().empty()) << "his weapons hang elsewhere";

    Ref<SceneObject> untouched = CartOf("1")->Item();
    auto preview = Get<WeaponTable>().GetDefaultWeapon(aircraft.AllowedItemsPerSlots().At("3").back());
    EXPECT_TRUE(Hangar().CanBuyMoreForChosenAircraft(preview));
    aircraft.SetTemporaryWeapon(preview, "3");
    aircraft.RestoreOriginalWeapons();
    run->Wait(1);
    EXPECT_EQ(CartOf("3")->Item(), nullptr);
    aircraft.SetTemporaryWeapon(preview, "3");
    EXPECT_TRUE(run->Frames([&] { return CartOf("3")->Item() != nullptr; }));
    EXPECT_EQ(CartOf("1")->Item(), untouched.Get());

    Ref<SceneObject> last = CartOf("3")->Item();
    run->Wait(5);
    aircraft.RestoreOriginalWeapons();
    run->Frame();
    EXPECT_TRUE(last) << "it fades out";
    EXPECT_TRUE(run->Frames([&] { return !last; }));
}

TEST_F(HangarScene, TheCameraGlidesToEachPanelsViewAndObeysOnlyWhereItMay) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    run->Wait(3);
    const float onHub = Yaw();
    Drag();
    EXPECT_GT(std::abs(DeltaDegrees(onHub, Yaw())), 3);

    Get<SmoothOrbitCam>().SetToCameraPreset({.Rotation = {20, 100}, .Zoom = 15, .Fov = 30});
    Drag();
    run->Wait(4);
    Drag();
    EXPECT_NEAR(Yaw(), 100, 0.01f);
    EXPECT_NEAR(Rig().GetBelow<Camera>()->fieldOfView, 30, 0.1f);

    run->Panels()->ChangeState(UiPanel::FreeLook);
    run->Wait(4);
    EXPECT_GT(std::abs(DeltaDegrees(onHub, Yaw())), 10);
    const float far = Length(Rig().Position());
    run->game.input.MouseMove({640, 400}, {0, 0});
    run->game.input.TurnWheel(3);
    run->Wait(1);
    EXPECT_LT(Length(Rig().Position()), far - 1);
    run->PressBack();
    run->Wait(4);
    EXPECT_NEAR(Yaw(), onHub, 0.01f);
}

TEST_F(HangarScene, ASmallAircraftAndALargeOneStandBehindEachOfTheirCarts) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    constexpr int AtACart = 4, MonolithKey = 1013;
    auto& camera = Get<SmoothOrbitCam>();
    camera.SetToCameraPreset(AtACart);
    for (int key : {ThistleKey, MonolithKey}) {
        Hangar().LoadAircraft(Get<AircraftTable>().GetDefaultAircraft(key));
        ASSERT_TRUE(AircraftStands());
        for (auto& [slotId, weapon] : Hangar().SelectedAircraft->Weapons) {
            camera.target = CartOf(slotId.c_str())->GetAttachPoint();
            run->Wait(2);
            Vector3 toAircraft = Hangar().CurrentUnit()->Object().Position() - Rig().Position();
            EXPECT_LT(AngleDegrees(Rig().Rotation() * Axis::Forward, toAircraft), 15) << key << " " << slotId;
        }
    }
}

TEST_F(HangarScene, EveryChestOpensAndShowsItsPrize) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& stage = Get<HangarChestController>();
    for (auto& kind : Get<IStaticDataAccessor>().GameData()->ChestTemplates) {
        stage.CreateChest(Chest(kind));
        ASSERT_TRUE(run->Frames([&] { return stage.CurrentChest() != nullptr; }));
        SceneObject& chest = stage.CurrentChest()->Object();
        stage.PreopenChest();
        stage.OpenChest();
        for (auto& prize : kind->ItemTemplates) {
            bool isPaint =
                prize->RewardType == RewardType::Item && !RewardTypeMethods::HasDoll(*prize, Get<TablesManager>());
            if (!isPaint) stage.SpawnItem(*prize);
        }
        run->Wait(0.1f * float(kind->ItemTemplates.size()) + 0.5f);
        EXPECT_TRUE(chest.GetBelow<Animator>()->IsIn("Open"));
        EXPECT_EQ(chest.FindBelow("Item")->ChildCount(), 1);
        stage.CloseChest();
        EXPECT_EQ(chest.FindBelow("Item")->ChildCount(), 0);
    }
    EXPECT_EQ(run->log.Count(LogLevel::Error), 0);
    stage.RemoveChest();
    stage.SpawnItem({});
    EXPECT_TRUE(run->log.Has(LogLevel::Error, "no cest"));
}

TEST_F(HangarScene, APrizeThatLoadsAfterItsChestWasClosedStaysAway) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& stage = Get<HangarChestController>();
    const auto kind = Get<IStaticDataAccessor>().GameData()->ChestTemplates.front();
    stage.CreateChest(Chest(kind));
    ASSERT_TRUE(run->Frames([&] { return stage.CurrentChest() != nullptr; }));
    stage.SpawnItem(*kind->ItemTemplates.front());
    stage.CloseChest();
    run->Wait(1);
    EXPECT_EQ(stage.CurrentChest()->Object().FindBelow("Item")->ChildCount(), 0);
}

TEST_F(HangarScene, ItsLampsGoOutWithIt) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    EXPECT_TRUE(ShaderGlobals::HasKeyword("MATERIAL_DIFFUSE_SPECULAR_ADD"));
    EXPECT_FALSE(ShaderGlobals::GetVectors("_lightCoord").empty());
    run->game.world.scenes->Load("Loader");
    run->Frame();
    EXPECT_FALSE(ShaderGlobals::HasKeyword("MATERIAL_DIFFUSE_SPECULAR_ADD"));
    EXPECT_FALSE(ShaderGlobals::HasKeyword("MATERIAL_DISSOLVE"));
    EXPECT_TRUE(ShaderGlobals::GetVectors("_lightCoord").empty());
}

}  // namespace
}  // namespace Corvane::Falvora
