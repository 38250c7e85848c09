#include <gtest/gtest.h>

#include "core/NicknameValidator.h"
#include "net/signin/AuthMethod.h"
#include "net/signin/IdleTimer.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {

TEST(IdleTimerTest, CountsOnlySteadyFrames) {
    TestWorld world;
    auto& updater = world.Create("Updater").Add<Updater>();
    IdleTimer timer(updater);
    int overs = 0;
    timer.OnIdleTimerOver.Subscribe(&timer, [&] { ++overs; });
    timer.Start(1);
    world.Frames(45);        // of 20 ms
    world.Frames(5, 0.15f);  // the game was busy
    EXPECT_EQ(overs, 0);
    world.Frames(7);
    EXPECT_EQ(overs, 1);
    world.Frames(100);
    EXPECT_EQ(overs, 1);
}

TEST(AuthPlatformUtilsTest, KnowsTheServersNames) {
    using namespace AuthPlatformUtils;
    for (AuthMethod method : {AuthMethod::GooglePlay, AuthMethod::GooglePlayOld, AuthMethod::Guest})
        EXPECT_EQ(GetService(" " + GetName(method) + " "), method);
    EXPECT_EQ(GetService("public-editor"), AuthMethod::Guest);
    EXPECT_THROW(GetService("google"), ArgumentError);
    EXPECT_THROW(GetName(AuthMethod(1)), ArgumentError);
}

TEST(NicknameValidatorTest, CountsInSixteenBitUnits) {
    using Result = NicknameValidator::ValidationResult;
    NicknameValidator validator;
    EXPECT_EQ(validator.ValidateNickname("Ян"), Result::TooShort);
    EXPECT_EQ(validator.ValidateNickname("Яна"), Result::Valid);
    EXPECT_EQ(validator.ValidateNickname("Яна Яна Яна "), Result::Valid);
    EXPECT_EQ(validator.ValidateNickname("Яна Яна Яна ."), Result::TooLong);
    EXPECT_EQ(validator.ValidateNickname("a\U0001F6E9"), Result::Valid);
}

}  // namespace Corvane::Falvora
