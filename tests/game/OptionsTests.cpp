#include "game/Options.h"

#include <gtest/gtest.h>
#include <stdlib.h>

namespace Corvane::Falvora {
namespace {

struct OptionsTest : testing::Test {
    /// As the system hands them over: a null pointer follows the last.
    std::optional<int> Read(std::vector<const char*> arguments) {
        arguments.insert(arguments.begin(), "game-client");
        const int count = int(arguments.size());
        arguments.push_back(nullptr);
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        const std::optional<int> status = options.Read(count, arguments.data());
        told = testing::internal::GetCapturedStdout();
        complaint = testing::internal::GetCapturedStderr();
        return status;
    }

    Options options;
    std::string told, complaint;
};

TEST_F(OptionsTest, AMistakeIsNamedAndTheGameDoesNotStart) {
    const struct {
        std::vector<const char*> arguments;
        const char* named;
    } cases[] = {{{"--fullscren"}, "--fullscren"},
                 {{"--verbose", "--size"}, "--size"},
                 {{"--size", "--verbose"}, "--size"},
                 {{"--size", "0x600"}, "--size 0x600"},
                 {{"--map", "Fjord", "--bots", "20"}, "--bots 20"}};
    for (const auto& [arguments, named] : cases) {
        EXPECT_EQ(Read(arguments), 2) << named;
        EXPECT_NE(complaint.find(std::string("Can't use ") + named), std::string::npos) << complaint;
        EXPECT_EQ(told, "");
    }
    EXPECT_EQ(Read({"--help"}), 0);
    EXPECT_NE(told.find("--fullscreen"), std::string::npos);
    EXPECT_EQ(complaint, "");
}

TEST_F(OptionsTest, TheAccountLiesWithTheUsersDataWhereverTheGameIsStarted) {
    setenv("HOME", "/home/ann", 1);
    for (const auto& [shared, folder] : {std::pair("", "/home/ann/.local/share/falvora"), {"/data", "/data/falvora"}}) {
        setenv("XDG_DATA_HOME", shared, 1);
        EXPECT_EQ(Read({}), std::nullopt);
        EXPECT_EQ(options.data, folder);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
