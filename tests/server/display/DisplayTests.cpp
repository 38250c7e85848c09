#include "battle/Marker.h"
#include "battle/path/PathFlightManager.h"
#include "battle/weapons/DealHit.h"
#include "core/settings/ControlSettings.h"
#include "data/items/ItemSlotIds.h"
#include "data/tables/AircraftTable.h"
#include "data/tables/WeaponTable.h"
#include "engine/graphics/Graphics.h"
#include "engine/sound/AudioSource.h"
#include "tests/Allocations.h"
#include "tests/server/display/StagedBattle.h"
#include "ui/battle/awareness/DamageMarker.h"
#include "ui/battle/awareness/HudLabel.h"
#include "ui/battle/awareness/MissileUiWarning.h"
#include "ui/battle/awareness/RadarPanel.h"
#include "ui/battle/awareness/TargetsPanel.h"
#include "ui/battle/awareness/UIDamageCounter.h"
#include "ui/battle/awareness/UIDamageCounterElement.h"
#include "ui/battle/awareness/UiMarker.h"
#include "ui/battle/awareness/UiTarget.h"
#include "ui/battle/controls/WeaponSelectorButton.h"
#include "units/BattleBorderController.h"
#include "units/aircraft/IInputController.h"
#include "units/inventory/UnitInventory.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora {
namespace {

class BattleDisplay : public StagedBattleTest {
protected:
    UiTarget& FrameOf(Unit& unit) { return *Ref(Panel(UiPanel::Targets).Get<TargetsPanel>()->GetTarget(unit)); }
    static Vector2 PlaceOf(const Component& shown) { return Rect::Of(shown.Object()).AnchoredPosition(); }
    static float AlphaOf(const Component& shown) { return shown.Get<CanvasGroup>()->Alpha(); }
    bool Shows(UiPanel panel, std::string_view name) { return Panel(panel).FindBelow(name)->IsActive(); }
    std::string Read(UiPanel panel, std::string_view name) { return TextOf(Panel(panel), name); }
    StatusData& Status() { return Player()->Data()->Status(); }

    /// With a finger, where it is on the screen.
    void Press(SceneObject* object, float seconds = 0.1f) {
        const Vector2 at = Rect::Of(*object).ScreenCenter();
        const SceneObject* hit = UserInterface::Of(run->game.world).HitAt(at);
        ASSERT_TRUE(hit == object) << (hit ? hit->Name() : "nothing") << " is in the place of " << object->Name();
        run->game.input.FingerDown(1, at);
        Fly(seconds);
        run->game.input.FingerUp(1, at);
        Fly(0.1f);
    }
    void Press(std::string_view name, float seconds = 0.1f) { Press(Panel(UiPanel::Status).FindBelow(name), seconds); }
    /// In the place of the first missiles.
    void Arm(int weaponKey) {
        const auto weapon = Get<WeaponTable>().GetDefaultWeapon(weaponKey);
        Player()->AircraftData()->Profile()->SetTemporaryWeapon(weapon, "1");
        Player()->Parts().Inventory->UpdateWeapons();
        Fly(1, 0.1f);
        Panel(UiPanel::Status).Get<WeaponSelectorButton>()->SelectWeaponInSlot("1");
        ASSERT_EQ(Status().SecondaryWeapon(), weapon);
    }
    void HitPlayer(const Vector3& from, float damage = 1) {
        Player()->EventsManager().Hit(std::make_shared<HitData>(
            HitData{.AttackerId = enemy->UserId(), .TargetId = PlayerId(), .Damage = damage, .FireDirection = from}));
        run->Frame();
    }
};

TEST_F(BattleDisplay, FramesSitOnTheirTargetsInTheSameFrameOnEveryScreen) {
    ASSERT_TRUE(SetStage());
    Put(*enemy, {300, 200, 1500});
    for (const Vector2 screen : {Vector2(1280, 720), Vector2(1920, 1080), Vector2(2400, 1080), Vector2(1024, 768)}) {
        run->game.input.Resize(screen);
        Fly(0.1f);
        Player()->Object().SetPosition(Player()->Object().Position() + Vector3(60, 0, 0));  // and the camera with him
        run->Frame();
        CameraView view = Get<PlayerCamera>().PlaneCamera()->View();
        view.aspect = screen.x / screen.y;
        const Vector2 seen = Vector2(view.WorldToViewport(enemy->Object().Position())) * screen;
        EXPECT_LT(Distance(Rect::Of(FrameOf(*enemy).Object()).ScreenCenter(), seen), 0.5f) << screen.x;
    }
}

TEST_F(BattleDisplay, AFrameTellsMoreAsTheLockGrows) {
    ASSERT_TRUE(SetStage());
    Player()->Parts().TargetController->SetEnabled(false);  // the test does the locking
    Put(*enemy, {0, 0, 1500});
    Put(*ally, {100, 0, 500});
    UiTarget& frame = FrameOf(*enemy);
    TargetInfo& info = *frame.GetTargetInfo();
    info.Obstacle = false;
    Fly(0.1f);
    SceneObject& parts = frame.Object();
    const auto look = [&] { return parts.FindBelow("Marker")->Get<Image>()->GetSprite()->name; };
    const std::string type = ToUpper(enemy->AircraftData()->Profile()->ShortName());

    EXPECT_FALSE(Panel(UiPanel::Targets).Get<TargetsPanel>()->GetTarget(*Player()));
    EXPECT_EQ(TextOf(parts, "Name"), type);
    EXPECT_EQ(TextOf(parts, "Distance"), "1.5  KM");
    EXPECT_EQ(parts.FindBelow("Far")->Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_EQ(TextOf(FrameOf(*ally).Object(), "Name") + TextOf(FrameOf(*ally).Object(), "Distance"), "");
    EXPECT_EQ(AlphaOf(FrameOf(*ally)), 0.5f);

    info.SetUnderCrosshairSecondary(true);
    info.LockTargetSecondary(0.5f);
    const Image& marker = *parts.FindBelow("Marker")->Get<Image>();
    EXPECT_TRUE(FlyUntil([&] { return !marker.IsEnabled(); }, 0.4f)) << "it blinks";
    EXPECT_EQ(TextOf(parts, "Name"), info.Target()->Name() + " (" + type + ")");
    EXPECT_FALSE(parts.FindBelow("Lead")->IsActive());

    info.LockTargetSecondary(1);
    enemy->Data()->Flight()->AirSpeed = {-200, 0, 0};
    run->Frame();
    EXPECT_TRUE(marker.IsEnabled() && parts.FindBelow("Health")->IsActive() && parts.FindBelow("Lead")->IsActive());
    EXPECT_EQ(look(), "TargetSquare");
    EXPECT_GT(Rect::Of(*parts.FindBelow("Lead")).AnchoredPosition().x, 50) << "ahead of who flies to the right";

    info.Obstacle = true;
    frame.SetElementStates(UiTarget::HealthDisabled | UiTarget::PredictionDisabled);
    run->Frame();
    EXPECT_EQ(look(), "TargetHidden");
    EXPECT_FALSE(parts.FindBelow("Health")->IsActive() || parts.FindBelow("Lead")->IsActive());

    Put(*enemy, {0, 0, -500});
    run->Frame();
    EXPECT_EQ(parts.FindBelow("Edge")->Get<Image>()->Alpha(), 1) << "an arrow at once";

    Put(*enemy, {0, 0, 10100});
    run->Frame();
    EXPECT_FALSE(parts.IsActive());
    Kill(*Player(), enemy->UserId());
    EXPECT_FALSE(Panel(UiPanel::Targets).Get<TargetsPanel>()->GetFirstTarget());
}

TEST_F(BattleDisplay, OfLabelsThatWouldOverlapOnlyTheOneThatMattersIsShown) {  // and none lies on an instrument
    ASSERT_TRUE(SetStage());
    Player()->Parts().TargetController->SetEnabled(false);
    Put(*enemy, {300, 0, 1000});
    Unit &behindHim = AddEnemy({455, 0, 1500}), &apart = AddEnemy({-400, 0, 1500});
    const auto shown = [&] {
        Fly(0.3f);
        std::string alphas;
        for (Unit* unit : {enemy, &behindHim, &apart})
            alphas += NumberText(Rect::Of(*FrameOf(*unit).Object().FindBelow("Name")).EffectAlpha());
        return alphas;
    };
    EXPECT_EQ(shown(), "101") << "the nearer one";
    FrameOf(behindHim).GetTargetInfo()->LockTargetSecondary(0.5f);
    EXPECT_EQ(shown(), "011") << "whom the missiles aim at";
    Put(*enemy, {0, 300, 1000});
    EXPECT_EQ(shown(), "111");

    const auto distances = [&] {
        std::string alphas;
        for (MissileUiWarning* warning : Panel(UiPanel::MissileDetector).GetAllBelow<MissileUiWarning>())
            alphas += NumberText(Rect::Of(*warning->Object().FindBelow("Distance")).EffectAlpha());
        return alphas;
    };
    AddMissile({0, -200, 2000});
    AddMissile({0, -230, 2500});
    AddMissile({0, 435, 1100});
    EXPECT_EQ(shown(), "011") << "below a missile's distance";
    EXPECT_EQ(distances(), "101");

    const Vector2 seen = PlaceOf(FrameOf(apart));
    const float unitsPerMetre = seen.x / (apart.Object().Position().x - Stage.x);
    const auto putAt = [&](Unit& unit, Vector2 place) {
        Put(unit, {place.x / unitsPerMetre, (place.y - seen.y) / unitsPerMetre, 1500});
    };
    putAt(apart, {-270, -23});
    EXPECT_EQ(shown(), "010") << "where the speed stands";
    putAt(apart, {-250, 230});
    EXPECT_EQ(shown(), "011");
    Room().SetRemainingTime(9);
    EXPECT_EQ(shown(), "010") << "where the last seconds are counted";
    putAt(apart, PlaceOf(FrameOf(behindHim)) - Vector2(0, 29));
    EXPECT_EQ(shown(), "010") << "within the frame of whom the missiles aim at";
}

TEST_F(BattleDisplay, ALongNameAtTheEdgeLiesBesideItsArrow) {
    ASSERT_TRUE(SetStage());
    UiTarget& frame = FrameOf(*enemy);
    frame.SetText("", "MONOLITH");
    const auto boxOf = [&](std::string_view label) { return frame.Object().FindBelow(label)->Get<HudLabel>()->Box(); };
    for (const float side : {-1.0f, 1.0f}) {
        Put(*enemy, {side * 1000, 0, 0});
        run->Frame();
        const auto name = boxOf("Type"), arrow = boxOf("Edge");
        ASSERT_TRUE(name && arrow);
        EXPECT_LT(side * name->Center().x, side * arrow->Center().x);
        EXPECT_TRUE(name->max.x < arrow->min.x || arrow->max.x < name->min.x) << side;
    }
}

TEST_F(BattleDisplay, AQuickTapChoosesTheNextTargetThoughTheLastHasFlownOn) {
    ASSERT_TRUE(SetStage());
    Put(*enemy, {0, 0, 500});
    Unit& next = AddEnemy({40, 0, 500});
    Fly(0.5f);
    Press(&FrameOf(*enemy).Object());
    Put(*enemy, {-40, 0, 500});
    Put(next, {0, 0, 500});
    run->Frame();
    Press(&FrameOf(next).Object());
    EXPECT_TRUE(FrameOf(next).GetTargetInfo()->IsSelectedInAnyway());

    const Vector2 finger = Rect::Of(FrameOf(*enemy).Object()).ScreenCenter();
    run->game.input.FingerDown(1, finger);
    run->Frame();
    Put(*enemy, {-40, 40, 500});
    Fly(0.1f);
    run->game.input.FingerUp(1, finger);
    Fly(0.1f);
    EXPECT_TRUE(FrameOf(*enemy).GetTargetInfo()->IsSelectedInAnyway()) << "he flies on below the finger";

    Put(*ally, {0, 0, 450});
    SceneObject& before = FrameOf(*ally).Object();
    before.SetSiblingIndex(before.Parent()->ChildCount() - 1);
    run->Frame();
    Press(&FrameOf(next).Object());
    EXPECT_TRUE(FrameOf(next).GetTargetInfo()->IsSelectedInAnyway()) << "a friend before him takes no tap";

    Put(*ally, {0, 300, 450});
    const Vector2 thumb = Rect::Of(FrameOf(*enemy).Object()).ScreenCenter();
    run->game.input.FingerDown(1, thumb);
    for (const float way : {0.0f, -90.0f, -90.0f, 0.0f, 0.0f}) {
        run->game.input.FingerMove(1, thumb + Vector2(way, 0));
        Put(*enemy, {40, 0, 500});
        Put(next, {0, 0, 500});
        Fly(0.2f);
    }
    ASSERT_FALSE(FrameOf(*enemy).GetTargetInfo()->IsSelectedInAnyway());
    run->game.input.FingerUp(1, thumb);
    Fly(0.1f);
    EXPECT_FALSE(FrameOf(*enemy).GetTargetInfo()->IsSelectedInAnyway()) << "a thumb that has steered is no tap";
}

TEST_F(BattleDisplay, AnArrowLeadsBackToAGateThatWasMissed) {
    ASSERT_TRUE(Begin({.mode = VessikRoomType::PathFlight, .map = "Canyon", .bots = 0}) && TakeOff());
    Fly(1, 0.1f);
    const SceneObject& gate = Get<PathFlightManager>().GetActualPoint(PlayerId())->Object();
    Player()->Get<RigidBody>()->SetPosition(gate.Position() + Player()->Object().Forward() * 600.0f +
                                            Vector3(0, 300, 0));
    Fly(0.5f);
    auto signs = Panel(UiPanel::Markers).GetAllBelow<UiMarker>();
    std::erase_if(signs, [](UiMarker* sign) { return !sign->Marker()->LeadsTheWay; });
    ASSERT_EQ(signs.size(), 1u);
    EXPECT_EQ(signs[0]->Marker()->Object().Position(), gate.Position());
    EXPECT_TRUE(!signs[0]->IsOnScreen() && AlphaOf(*signs[0]) == 1);

    const Rect &arrow = Rect::Of(*signs[0]->Object().FindBelow("Way")),
               &writing = Rect::Of(*signs[0]->Object().FindBelow("Writing"));
    for (float degrees = 0; degrees < 360; degrees += 20) {
        Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(
            gate.Position() + Vector3(0, 400, 800), FromEulerDegrees(0, degrees, 0) * Axis::Forward, 180);
        Get<PlayerCamera>().ForceUpdatePlayer(*Player());
        Fly(0.3f);
        if (signs[0]->IsOnScreen()) continue;
        EXPECT_EQ(arrow.EffectAlpha(), 1) << "hidden by an instrument at " << degrees;
        EXPECT_GT(Distance(arrow.ScreenCenter(), writing.ScreenCenter()), 30);
    }
}

TEST_F(BattleDisplay, TheStripHasAPlaceForEveryWeaponOfEveryAircraft) {
    ASSERT_TRUE(SetStage());
    const auto places = std::ssize(Panel(UiPanel::Status).Get<WeaponSelectorButton>()->SelectorSlots());
    for (const auto& [key, slots] : Get<AircraftTable>().AllowedTypesPerSlots) {
        int weapons = 0;
        for (const auto& [slotId, types] : slots)
            weapons += ItemSlotIds::IsWeaponSlot(slotId) && slotId != ItemSlotIds::CANNON;
        EXPECT_LE(weapons, places) << key;
    }
    EXPECT_GT(Get<AircraftTable>().AllowedTypesPerSlots.Count(), 1);
}

TEST_F(BattleDisplay, WarningsPointAtTheirMissilesAlsoFromBehind) {
    ASSERT_TRUE(SetStage());
    SceneObject& panel = Panel(UiPanel::MissileDetector);
    Projectile &ahead = AddMissile({0, 0, 2000}), &behind = AddMissile({600, 0, -600});
    run->Frame();
    auto warnings = panel.GetAllBelow<MissileUiWarning>();
    ASSERT_EQ(warnings.size(), 2u);
    EXPECT_TRUE(warnings[0]->IsOnScreen());
    EXPECT_GT(PlaceOf(*warnings[1]).x, 100);
    EXPECT_GT(warnings[1]->Object().Up().x, 0.9f);
    EXPECT_TRUE(panel.Get<AudioSource>()->clip);

    ahead.SetTarget(nullptr);
    run->Frame();
    warnings = panel.GetAllBelow<MissileUiWarning>();
    ASSERT_EQ(warnings.size(), 1u);
    EXPECT_EQ(warnings[0]->Projectile(), &behind);
    const RadarPanel& radar = *Panel(UiPanel::Radar).Get<RadarPanel>();
    EXPECT_TRUE(radar.FindRadarObjectOf(behind.Object()) && !radar.FindRadarObjectOf(ahead.Object()));

    behind.Object().Destroy();
    Fly(0.1f);
    EXPECT_FALSE(panel.GetBelow<MissileUiWarning>() || panel.Get<AudioSource>()->clip);
}

TEST_F(BattleDisplay, HitsShowFromWhereTheyCameAndWhatTheyCost) {
    ASSERT_TRUE(SetStage());
    const auto markers = [&] { return Panel(UiPanel::Crosshair).GetAllBelow<DamageMarker>(); };
    Put(*enemy, {800, 0, 0});
    HitPlayer(ZeroVector);
    ASSERT_EQ(markers().size(), 1u) << "from another client, without a direction";
    EXPECT_GT(markers()[0]->Object().Up().x, 0.9f);
    HitPlayer({0.87f, 0.5f, 0});
    EXPECT_EQ(markers().size(), 1u) << "30 degrees apart";
    HitPlayer({-1, 0, 0});
    HitPlayer({0, 0, -1});
    EXPECT_EQ(markers().size(), 2u);
    EXPECT_TRUE(Shows(UiPanel::Crosshair, "HitBehind") && !Shows(UiPanel::Crosshair, "HitAhead"));

    HitPlayer({0, 0, 1}, Status().CurrentHealth() - Status().MaxHealth() / 4);
    EXPECT_TRUE(Shows(UiPanel::Health, "Lost"));
    EXPECT_EQ(Read(UiPanel::Status, "AircraftHealth"), "25%");
    EXPECT_EQ(Panel(UiPanel::Radar).FindBelow("HealthFigure")->Get<Text>()->GetColor(), (Color{1, 0, 0, 1}));
    Fly(1.5f);
    EXPECT_TRUE(markers().empty());
    EXPECT_FALSE(Shows(UiPanel::Health, "Lost") || Shows(UiPanel::Crosshair, "HitBehind"));
    EXPECT_NEAR(Panel(UiPanel::FullScreenEffects).FindBelow("Damage")->Get<Image>()->Alpha(), 0.75f, 0.01f);
}

TEST_F(BattleDisplay, DamageAddsUpOverItsTargetButNotBehindTheCamera) {
    ASSERT_TRUE(SetStage());
    const auto number = [&] { return Panel(UiPanel::DamageCounter).GetBelow<UIDamageCounterElement>(); };
    Put(*enemy, {800, 0, 800});  // where the gun leaves him alone
    for (int i = 0; i < 3; ++i) {
        Player()->Data()->Battle().RegisterOutcomingHit(std::make_shared<HitData>(
            HitData{.TargetId = enemy->UserId(), .Damage = 40.9f, .TargetUnitId = enemy->Id()}));
        Fly(0.8f);
    }
    ASSERT_TRUE(number());
    EXPECT_EQ(TextOf(number()->Object(), "Figure"), "-120");
    EXPECT_EQ(AlphaOf(*number()), 1);
    Put(*enemy, {0, 0, -800});
    run->Frame();
    EXPECT_EQ(AlphaOf(*number()), 0);
    Fly(1.3f);
    EXPECT_FALSE(number());
}

TEST_F(BattleDisplay, DamageStandsOverTheGunThatWasHitNotOverItsNeighbour) {
    ASSERT_TRUE(SetStage());
    Put(*enemy, {-400, 0, 1500});
    Unit& hit = AddEnemy({400, 0, 1500});  // of the same user, as all guns of a side are
    DealHit(*Player()->Data(), Player()->Id(), *Status().PrimaryWeapon(), 10, Stage, *hit.Parts().Target);
    const auto* number = Panel(UiPanel::DamageCounter).GetBelow<UIDamageCounterElement>();
    ASSERT_TRUE(number);
    EXPECT_EQ(number->GetTextAttachObject(), &hit.Object());
}

TEST_F(BattleDisplay, TheRadarTurnsWithTheHeadingAndMarkersFollowTheScene) {
    ASSERT_TRUE(SetStage());
    const RadarPanel& radar = *Panel(UiPanel::Radar).Get<RadarPanel>();
    const auto markOf = [&](Unit& unit) {
        run->Frame();
        return radar.FindRadarObjectOf(unit.Object())->Mark->GetRect().ScreenCenter() -
               Rect::Of(radar.Object()).ScreenCenter();
    };
    Put(*ally, {radar.RadarRange() / 4, 0, 0});
    EXPECT_LT(Distance(markOf(*ally), {40, 0}), 0.5f);
    Put(*ally, {radar.RadarRange(), 0, 0});
    Player()->Object().SetRotation(FromEulerDegrees(0, 90, 0));
    EXPECT_LT(Distance(markOf(*ally), {0, 70}), 0.5f) << "ahead now, and held within the rim";
    EXPECT_EQ(radar.FindRadarObjectOf(enemy->Object())->Mark->Alpha(), 0) << "nobody sees him";
    EXPECT_EQ(Read(UiPanel::Radar, "Zoom"), "X1.0");
    HitPlayer(ZeroVector, 0.137f * Status().MaxHealth());
    EXPECT_NE(Read(UiPanel::Radar, "HealthFigure"), "100");
    EXPECT_EQ(Read(UiPanel::Radar, "HealthFigure") + '%', Read(UiPanel::Status, "AircraftHealth"));

    const auto signs = [&] { return Panel(UiPanel::Markers).GetAllBelow<UiMarker>(); };
    const std::size_t before = signs().size();
    auto& marker = run->game.world.Create("Place").Add<Marker>();
    marker.Object().SetPosition(Get<PlayerCamera>().Object().PointToWorld({0, 0, 900}));
    run->Frame();
    ASSERT_EQ(signs().size(), before + 1);
    EXPECT_TRUE(TextOf(signs().back()->Object(), "Distance").ends_with("  M"));
    marker.Object().Destroy();
    Fly(0.1f);
    EXPECT_EQ(signs().size(), before);
}

TEST_F(BattleDisplay, InstrumentsReadTheFlightAndCallBackWhoLeaves) {
    ASSERT_TRUE(SetStage());
    FlightParameters& flight = *Player()->Data()->Flight();
    const Text& altitude = *Panel(UiPanel::Altitude).FindBelow("Figure")->Get<Text>();
    const Color calm = altitude.GetColor();
    const struct {
        float aboveGround;
        const char* shown;
        bool warns;
    } cases[] = {{1500, "1500", false}, {1500.5f, "2000", false}, {100.9f, "100", true}, {101, "101", false}};
    for (const auto& expected : cases) {
        flight.Altitude = 2000;
        flight.RadioAltitude = expected.aboveGround;
        flight.SpeedModulo = 83.3f;
        Panel(UiPanel::Altitude).Get<PlayerPanel>()->OnLateFrame();
        Panel(UiPanel::Speed).Get<PlayerPanel>()->OnLateFrame();
        EXPECT_EQ(Read(UiPanel::Altitude, "Figure"), expected.shown);
        EXPECT_EQ(altitude.GetColor() != calm, expected.warns) << expected.shown;
        EXPECT_EQ(Read(UiPanel::Speed, "Figure"), "299");
    }

    Player()->Object().SetRotation(FromEulerDegrees(-10, 0, 0));
    run->Frame();
    const Rect& ladder = Rect::Of(*Panel(UiPanel::Horizont).FindBelow("Pitch"));
    EXPECT_NEAR(ladder.AnchoredPosition().y, 50, 0.1f);
    EXPECT_LT(ladder.ScreenCenter().y, Rect::Of(Panel(UiPanel::Horizont)).ScreenCenter().y) << "the horizon sinks";

    EXPECT_FALSE(Shows(UiPanel::FullScreenEffects, "ReturnToBattle"));
    Put(*Player(), {-3000, 0, 20000});
    ASSERT_TRUE(FlyUntil([&] { return Shows(UiPanel::FullScreenEffects, "ReturnToBattle"); }, 2));
    EXPECT_EQ(Read(UiPanel::FullScreenEffects, "ReturnTimer"),
              std::to_string(Player()->Parts().BattleBorderController->EstimatedTime()));
    EXPECT_FALSE(Panel(UiPanel::FullScreenEffects).GetBelow<HudPointer>()->IsOnScreen());
}

TEST_F(BattleDisplay, TheHorizonLiesWhereThePilotSeesIt) {
    constexpr float UnitsPerDegree = 1.2f;
    ASSERT_TRUE(SetStage());
    const SceneObject& aircraft = Player()->Object();
    SceneObject& ladder = *Panel(UiPanel::Horizont).FindBelow("Ladder");
    for (const auto [pitch, roll] : {std::pair(10, 0), {45, 60}, {0, 135}, {10, 180}, {-30, -100}}) {
        Player()->Object().SetRotation(FromEulerDegrees(float(-pitch), 0, float(roll)));
        run->Frame();
        const Vector2 sky = Normalize(Vector2(aircraft.Right().y, aircraft.Up().y));
        const Vector2 horizon = Rect::Of(ladder).ScreenCenter() - Rect::Of(Panel(UiPanel::Horizont)).ScreenCenter();
        EXPECT_LT(Distance(Vector2(ladder.Up()), sky), 0.01f) << pitch << ' ' << roll;
        EXPECT_LT(Distance(horizon, -sky * UnitsPerDegree * float(pitch)), 0.5f) << pitch << ' ' << roll;
    }
}

/// In the middle of what lies behind, they would promise a flight or a hit there.
TEST_F(BattleDisplay, WhoLooksBackSeesNoMarksOfWhatLiesAhead) {
    constexpr int Rockets = 279;
    ASSERT_TRUE(SetStage());
    Arm(Rockets);
    Player()->Data()->Flight()->AirSpeedNormal = -Axis::Forward;
    const Box2D screen{Vector2(0), UserInterface::Of(run->game.world).ScreenSize()};
    const auto shown = [&] {
        std::string marks;
        for (Rect* mark : {&Rect::Of(*Panel(UiPanel::Crosshair).FindBelow("RocketSight")),
                           &Rect::Of(Panel(UiPanel::InertialIndicator)), &Rect::Of(Panel(UiPanel::Dogfight))})
            marks += screen.Contains(mark->ScreenCenter()) && mark->EffectAlpha() > 0 ? "1" : "0";
        return marks;
    };
    EXPECT_EQ(shown(), "111");
    Tracked hand;
    Player()->Parts().InputController->SetView(hand, {1, 0});
    Fly(3, 0.1f);
    EXPECT_EQ(shown(), "000");
    Player()->Parts().InputController->SetView(hand, {0, 0});
    Fly(3, 0.1f);
    EXPECT_EQ(shown(), "111");
}

TEST_F(BattleDisplay, ATrackingMissileSoundsItsLockAndShowsWhatItSees) {
    constexpr int MissileWithCamera = 2041;
    ASSERT_TRUE(SetStage());
    Arm(MissileWithCamera);
    const AudioSource& tone = *Panel(UiPanel::Crosshair).Get<AudioSource>();
    const auto hears = [&](const char* clip) { return tone.clip == run->game.assets.Load<SoundClip>(clip); };
    enemy->IsImmortal = true;
    Put(*enemy, {0, 0, 4000});
    EXPECT_TRUE(FlyUntil([&] { return hears("sounds/warnings/Locking"); }, 2));
    ASSERT_TRUE(FlyUntil([&] { return hears("sounds/warnings/Locked"); }, 6));
    EXPECT_EQ(Panel(UiPanel::Crosshair).FindBelow("Zone")->Get<Image>()->GetColor(), (Color{1, 0, 0, 1}));

    const auto isOpen = [&] { return Shows(UiPanel::CCTVCamera, "View"); };
    const auto fires = [&] {
        Put(*enemy, {0, 0, 4000});
        if (!FlyUntil([&] { return hears("sounds/warnings/Locked"); }, 6, 0.1f)) return false;
        Press("FireButton");
        return FlyUntil(isOpen, 1);
    };
    const auto countCameras = [&] {
        const Texture* view = Panel(UiPanel::CCTVCamera).GetBelow<RawImage>(true)->GetTexture().get();
        const auto pictureOf = [](const Camera* camera) -> const Texture* { return camera->target.get(); };
        return std::ranges::count(Graphics::Of(run->game.world).Cameras(), view, pictureOf);
    };
    for (int shot = 0; shot < 2; ++shot) {  // the second one's model is loaded already
        ASSERT_TRUE(fires()) << shot;
        Fly(0.5f);
        EXPECT_EQ(countCameras(), 1);
        Put(*enemy, Aside);
        Fly(3, 0.1f);
        EXPECT_TRUE(isOpen() && Shows(UiPanel::CCTVCamera, "TargetLost"));
        EXPECT_TRUE(FlyUntil([&] { return !isOpen(); }, 2, 0.1f));
        EXPECT_EQ(countCameras(), 0) << "for nobody";
    }
    Arm(MissileWithCamera);
    ASSERT_TRUE(fires());
    Player()->Suicide(1);
    Fly(1);
    EXPECT_EQ(countCameras(), 0) << "its shooter has fallen";
}

TEST_F(BattleDisplay, TrackingMissilesLockWithinTheirRingAndNotBeyondIt) {
    constexpr int HeavyMissile = 2031, MissileWithCamera = 2041;
    constexpr float Away = 2500;
    ASSERT_TRUE(SetStage());
    for (int weapon : {HeavyMissile, MissileWithCamera}) {
        Arm(weapon);
        Fly(0.1f);
        const float ring = Rect::Of(*Panel(UiPanel::Crosshair).FindBelow("Zone")).Width() / 2;
        const auto locksAt = [&](float shareOfRing) {
            const float middleToTop = std::tan(Get<PlayerCamera>().PlaneCamera()->fieldOfView / 2 / DegreesPerRadian);
            Put(*enemy, {shareOfRing * ring / 360 * middleToTop * Away, 0, Away});
            Fly(0.5f);  // until his last place is forgotten
            return FlyUntil([&] { return FrameOf(*enemy).GetTargetInfo()->IsLockedSecondary(); }, 6, 0.05f);
        };
        EXPECT_TRUE(locksAt(0.95f)) << weapon;
        EXPECT_FALSE(locksAt(1.05f)) << weapon;
    }
}

TEST_F(BattleDisplay, TheBombSightMarksTheGroundOnlyWithinTheBombsFall) {
    constexpr int Bomb = 2014;
    ASSERT_TRUE(SetStage());
    Arm(Bomb);
    Fly(0.1f);
    const auto& objects = run->game.world.scenes->Active().Objects();
    const auto found = std::ranges::find(objects, "BombMark", &SceneObject::Name);
    ASSERT_NE(found, objects.end());
    SceneObject& mark = **found;
    EXPECT_FALSE(mark.IsActive());

    Put(*Player(), {0, -3000, 0});
    Fly(0.1f);
    ASSERT_TRUE(mark.IsActive());
    EXPECT_LT(mark.Position().y, 900);
    Panel(UiPanel::Status).Get<WeaponSelectorButton>()->SelectWeaponInSlot("2");
    EXPECT_FALSE(mark.IsActive());
}

class BattleButtons : public BattleDisplay, public testing::WithParamInterface<bool> {};

TEST_P(BattleButtons, FireChooseAndCountOnEitherSide) {
    const bool isSwapped = GetParam();
    StartGame();
    ControlSettings::SaveSettingValue(ControlSettingType::RightSideControl, isSwapped);
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    ASSERT_TRUE(SetStage());
    for (const auto& [name, fromEdge] : {std::pair{"Flares", 58}, {"Gun", 268}, {"FireButton", 264}, {"Condition", 58}})
        EXPECT_NEAR(Rect::Of(*Panel(UiPanel::Status).FindBelow(name)).ScreenCenter().x,
                    isSwapped ? fromEdge : 1280 - fromEdge, 0.5f)
            << name;
    EXPECT_GT(Panel(UiPanel::Status).FindBelow("WeaponName")->Right().x, 0.99f) << "no mirror writing";

    Press("Trigger", 0.5f);
    EXPECT_GT(Status().WeaponStatus.At(Status().PrimaryWeapon())->Temperature, 0);
    const int rounds = Status().WeaponStatus.At(Status().SecondaryWeapon())->TotalAmmo();
    Press("FireButton");
    EXPECT_LT(std::stoi(Read(UiPanel::Status, "WeaponCount")), rounds);

    SceneObject& flares = *Panel(UiPanel::Status).FindBelow("Flares");
    ASSERT_TRUE(FlyUntil([&] { return TextOf(flares, "Count") != "R"; }, 20, 0.1f));
    const int decoys = std::stoi(TextOf(flares, "Count"));
    Press(&flares);
    EXPECT_EQ(TextOf(flares, "Count"), "R");
    EXPECT_TRUE(FlyUntil([&] { return TextOf(flares, "Count") == std::to_string(decoys - 1); }, 20, 0.1f));

    const auto first = Status().SecondaryWeapon();
    auto& selector = *Panel(UiPanel::Status).Get<WeaponSelectorButton>();
    Press("ChangeWeapon");
    EXPECT_TRUE(selector.IsSelectorActive() && !Panel(UiPanel::Throlette).IsActive());
    const Rect& strip = Rect::Of(*Panel(UiPanel::Status).FindBelow("Selector"));  // as wide as with six weapons
    for (UiPanel id : {UiPanel::Horizont, UiPanel::Arrow}) {
        const Rect& gauge = Rect::Of(Panel(id));
        EXPECT_GT(std::abs(strip.ScreenCenter().x - gauge.ScreenCenter().x),
                  (strip.LocalBox().Width() + gauge.LocalBox().Width()) / 2);
    }
    Press("Slot1");
    EXPECT_TRUE(!selector.IsSelectorActive() && Panel(UiPanel::Throlette).IsActive());
    ASSERT_NE(Status().SecondaryWeapon(), first);
    EXPECT_EQ(Read(UiPanel::Status, "WeaponName"), Status().SecondaryWeapon()->Name());
    EXPECT_TRUE(Shows(UiPanel::Crosshair, "RocketSight") && !Shows(UiPanel::Crosshair, "MissileSight"));

    int choices = 0;
    selector.OnWeaponSlotSelected.Subscribe(&selector, [&](const std::string&) { choices++; });
    Press("ChangeWeapon");
    run->game.input.KeyDown(Key::Digit2);
    Fly(0.2f);
    EXPECT_TRUE(!selector.IsSelectorActive() && Panel(UiPanel::Throlette).IsActive());
    EXPECT_EQ(Status().SecondaryWeapon(), first);
    EXPECT_EQ(choices, 1) << "however long the key is held";
    EXPECT_TRUE(Shows(UiPanel::Crosshair, "MissileSight") && !Shows(UiPanel::Crosshair, "RocketSight"));
    EXPECT_EQ(Panel(UiPanel::Crosshair).FindBelow("MissileSight")->FindChild("Clip")->ChildCount(), first->ClipSize());
}
INSTANTIATE_TEST_SUITE_P(, BattleButtons, testing::Bool());

TEST_F(BattleDisplay, AllocatesNothingWhileNothingComesOrGoes) {
    constexpr int Frames = 100;
    ASSERT_TRUE(SetStage());
    Crowd();
    const auto play = [&] {
        const Allocations allocations;
        for (int i = 0; i < Frames; ++i) {
            StirCrowd(4 * i);
            DisplayFrame();
        }
        return allocations.Count();
    };
    play();  // every letter is drawn once
    EXPECT_EQ(play(), 0);
}

TEST_F(BattleDisplay, TheSightOfANextAircraftOutlivesItsPictures) {
    ASSERT_TRUE(SetStage());
    const auto weapon = Get<WeaponTable>().GetDefaultWeapon(2041);
    const auto aircraft = Player()->AircraftData()->Profile();
    for (const char* slot : {"2", "3", "4"}) aircraft->SetTemporaryWeapon(nullptr, slot);
    aircraft->SetTemporaryWeapon(weapon, "1");
    Kill(*Player(), enemy->UserId());
    ASSERT_TRUE(FlyUntil([&] { return !Player(); }, 5));
    ASSERT_TRUE(FlyUntil([&] { return Player() && !Player()->Data()->Status().IsDead; }, 30));
    Fly(1);
    ASSERT_EQ(run->Panels()->CurrentState(), UiPanel::FreeFlightHud);
    ASSERT_EQ(Status().SecondaryWeapon(), weapon);
    Panel(UiPanel::Status).Get<WeaponSelectorButton>()->SelectWeaponInSlot("1");
    Fly(0.5f);
}

TEST_F(BattleDisplay, AHitFromAnotherClientPointsAtTheGunThatDealtIt) {
    ASSERT_TRUE(SetStage());
    Put(*enemy, {800, 0, 0});
    AddEnemy({-800, 0, 0});
    Player()->EventsManager().Hit(std::make_shared<HitData>(
        HitData{.AttackerId = enemy->UserId(), .TargetId = PlayerId(), .UnitId = enemy->Id(), .Damage = 1}));
    run->Frame();
    const auto markers = Panel(UiPanel::Crosshair).GetAllBelow<DamageMarker>();
    ASSERT_EQ(markers.size(), 1u);
    EXPECT_GT(markers[0]->Object().Up().x, 0.9f);
}

}  // namespace
}  // namespace Corvane::Falvora
