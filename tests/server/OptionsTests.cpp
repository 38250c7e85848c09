#include "server/Options.h"

#include <gtest/gtest.h>

namespace Corvane::Falvora::Server {
namespace {

TEST(ServerOptions, AMistakeIsNamedAndTheServerDoesNotStart) {
    const struct {
        std::string name, value;
    } cases[] = {{"--tutorial", "of"}, {"--greetings", "no"},  {"--test-commands", ""}, {"--relay-loss", "101"},
                 {"--hour", "24h"},    {"--last-lesson", "3"}, {"--holiday", "Easter"}, {"--port", "8443"}};
    for (auto [name, value] : cases) {
        char* arguments[] = {nullptr, name.data(), value.data()};
        try {
            Options::FromArguments(3, arguments);
            ADD_FAILURE() << name << " " << value;
        } catch (const std::invalid_argument& error) {
            EXPECT_NE(std::string(error.what()).find(name == "--holiday" ? value : name), std::string::npos) << name;
        }
    }
}

}  // namespace
}  // namespace Corvane::Falvora::Server
