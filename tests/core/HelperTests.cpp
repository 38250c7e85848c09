#include <gtest/gtest.h>

#include "core/CustomLogger.h"
#include "core/InspectorAttributes.h"
#include "core/LeaklessString.h"
#include "core/extensions/DateTimeExtensions.h"
#include "core/extensions/ListExtensions.h"
#include "core/extensions/NumberExtensions.h"
#include "core/extensions/SceneExtensions.h"
#include "data/DisplayTexts.h"
#include "engine/keeping/Localization.h"

using namespace Kite;
using namespace Corvane::Falvora;

TEST(LeaklessString, WritesNumbersAndDurations) {
    LeaklessString text;
    struct {
        int64_t value;
        int digits;
        const char* written;
    } numbers[] = {{7, 3, "007"}, {-7, 3, "-007"}, {0, 0, "0"}, {-5, 2, "-05"}, {INT64_MIN, 0, "-9223372036854775808"}};
    for (auto& c : numbers) EXPECT_EQ(text.Clear().Append(c.value, c.digits).ToString(), c.written);

    struct {
        float value;
        int digits;
        const char* written;
    } fractions[] = {{2.56f, 1, "2.5"}, {-2.5f, 1, "-2.5"}, {0.05f, 2, "0.05"},
                     {0, 2, "0.00"},    {3.9f, 0, "3"},     {2e9f, 1, "2000000000.0"}};
    for (auto& c : fractions) EXPECT_EQ(text.Clear().AppendFloat(c.value, c.digits, '.').ToString(), c.written);

    struct {
        int64_t seconds;
        const char* localized;
        const char* clock;
        const char* fullClock;
    } durations[] = {{3725, "1 h 02 m ", "1:02:05", "1:02:05"},
                     {90061, "1 d 1 h ", "25:01:01", "25:01:01"},
                     {59, "59 s ", "59", "0:00:59"},
                     {60, "01 m 00 s ", "01:00", "0:01:00"},
                     {3600, "1 h 00 m ", "1:00:00", "1:00:00"},
                     {86400, "1 d 0 h ", "24:00:00", "24:00:00"},
                     {-5, "-05 s ", "", "0:00:-05"}};
    for (auto& c : durations) {
        EXPECT_EQ(text.Clear().AppendLocalizedTime(c.seconds, "d", "h", "m", "s").ToString(), c.localized);
        TimeSpan time = TimeSpan::FromSeconds(double(c.seconds));
        EXPECT_EQ(text.Clear().AppendTime(time, false).ToString(), c.clock);
        EXPECT_EQ(text.Clear().AppendTime(time, true).ToString(), c.fullClock);
    }
    EXPECT_EQ((text.Clear() + "a" + 5 + ' ' + 2.55f).ToString(), "a5 2.5");
    EXPECT_THROW(LeaklessString(0), ArgumentError);
}

TEST(LeaklessString, SpeaksThePlayersLanguageAndKeepsItsMemory) {
    Localization texts("assets/texts");
    LeaklessString text(64);
    const char* memory = text.ToString().data();
    EXPECT_EQ(Utility::GetLocalizedTimeString(3725, text, 0).ToString(), "1 h 02 m ");
    EXPECT_EQ(Utility::GetLocalizedTimeString(59, text.Clear(), 12).ToString(), "59 <size=12>s</size> ");
    EXPECT_EQ(text.ToString().data(), memory);
    EXPECT_EQ(Utility::GetLocalizedTimeMinutes(359), "05 m");
}

TEST(CustomLogger, LinesCarryTimeAndClass) {
    auto clock = std::make_shared<ManualClock>();
    World world(clock);
    world.Frame();
    clock->seconds += 0.1;
    world.Frame();
    LogCapture log;
    CustomLogger::Of<LeaklessString>().Log("Connect");
    CustomLogger::Of<LeaklessString>().Log(12);
    EXPECT_EQ(log.Lines().at(0).text, "[0000.100 | LeaklessString] : Connect");
    EXPECT_EQ(log.Lines().at(1).text, "[0000.100 | LeaklessString] : 12");
}

TEST(DisplayTexts, CompareWeaponStatistics) {
    struct {
        float current, compared;
        ParameterId parameter;
        const char* text;
    } cases[] = {{100, 120, ParameterId::Dps, "100 + <color=#1de9b6>20</color>"},
                 {120, 100, ParameterId::Fuel, "120 - <color=#ff7373>20.0</color>"},
                 {120, 100, ParameterId::FuelSpend, "120 - <color=#1de9b6>20.0</color>"},
                 {1, 0.97f, ParameterId::Visibility, "1 - <color=#1de9b6>0.03</color>"},
                 {0.3f, 0.318f, ParameterId::Cooling, "0.30 + <color=#1de9b6>0.02</color>"},
                 {0.18f, 0.171f, ParameterId::Overheat, "0.18 - <color=#1de9b6>0.01</color>"},
                 {1.5f, 1.5f, ParameterId::FireDelay, "1.50"},
                 {1.5f, 0, ParameterId::Fuel, "1.5"},
                 {1.5f, 1.75f, ParameterId::FireDelay, "1.50 + <color=#1de9b6>0.25</color>"}};
    for (auto& c : cases) EXPECT_EQ(Utility::GetWeaponStatString(c.current, c.compared, c.parameter), c.text);
}

TEST(DisplayTexts, GuestsAreNamedByDeviceAndTime) {
    DateTime now(1, 1, 1, 0, 0, 1);  // 10000000 ticks
    // The SHA-512 digest of "pc?10000000".
    EXPECT_EQ(Utility::GenerateUniqueIdentifier("pc\u00e9", now),
              "1gt6od9z1FH+BtTBZNCGJpIN24WbwjcHE5SGFzmaYevWHYk/b03tq3sXYu1eD+Hmvzgf2mq86KC2sCjutw3jkg==");
    EXPECT_NE(Utility::GenerateUniqueIdentifier("pc", now),
              Utility::GenerateUniqueIdentifier("pc", now + TimeSpan::FromTicks(1)));
}

TEST(Extensions, ListsGiveAwayTheirElements) {
    std::vector<int> list{1, 2, 3, 4};
    EXPECT_EQ(
        ListExtensions::RemoveFirst(list) * 100 + ListExtensions::RemoveLast(list) * 10 + ListExtensions::Last(list),
        143);
    EXPECT_EQ(ListExtensions::RemoveAtIndex(list, 1), 3);
    EXPECT_EQ(ListExtensions::Random(list), 2);
    EXPECT_THROW(ListExtensions::RemoveAtIndex(list, 1), ArgumentOutOfRangeError);
    list.clear();
    EXPECT_THROW(ListExtensions::RemoveLast(list), ArgumentOutOfRangeError);
    EXPECT_THROW(ListExtensions::Random(list), InvalidOperationError);
}

TEST(InspectorAttributes, AnObsoleteFieldIsAnErrorOnRed) {
    EXPECT_FALSE(ReadOnlyInspectorAttribute().PropertyBackgroundColor);
    const ObsoleteInspectorAttribute obsolete("Use _speed");
    EXPECT_EQ(obsolete.MessageType, CustomMessageType::Error);
    EXPECT_EQ(obsolete.PropertyBackgroundColor, (Color{1, 0, 0, 1}));
}

TEST(Extensions, NumbersAndNames) {
    EXPECT_EQ(FloatExtensions::GetSign(0), 1);
    EXPECT_EQ(FloatExtensions::GetSign(-0.5f), -1);
    EXPECT_EQ(FloatExtensions::ClampAround(-7, 3), -3);
    EXPECT_EQ(FloatExtensions::NotZero(0, 5), 5);
    EXPECT_EQ(FloatExtensions::Interpolated(2, 4, 7), 4);
    EXPECT_EQ(Vector3Extensions::GetXWeight({3, -1, 0}), 0.75f);
    EXPECT_EQ(DateTimeExtensions::ToUnixTimestamp(DateTimeExtensions::ToDateTime(1'600'000'000)), 1'600'000'000);

    World world;
    SceneObject& root = world.Create("A");
    EXPECT_EQ(SceneObjectExtensions::GetHierarchyName(world.Create("C", &world.Create("B", &root))), "A.B.C");
    EXPECT_FALSE(GlobalExtensions::IsMenuScene());
}
