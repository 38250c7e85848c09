#include "net/VessikRequest.h"

#include <gtest/gtest.h>

#include "net/VessikError.h"

using namespace Corvane::Falvora::Services;

TEST(VessikRequest, WritesWhatTheServerReads) {
    auto command = [](const char* name) { return VessikRequest::Command(name); };
    std::pair<std::string, const char*> cases[] = {
        {command("X").ToString(), R"({"controller":"X"})"},
        {command("X").Parameter("a", 1).Parameter("c", true).Parameter("a", "b").ToString(),
         R"({"controller":"X","params":{"a":"b","c":true}})"},
        {command("X")
             .Parameter("ids", std::vector<int>{3, -1})
             .Parameter("names", std::vector<std::string>{})
             .ToString(),
         R"({"controller":"X","params":{"ids":[3,-1],"names":[]}})"},
        {command("X")
             .Parameter("at", Kite::Vector3(1, 2.5f, -0.1f))
             .Parameter("f", std::vector<float>{0.1f})
             .ToString(),
         R"({"controller":"X","params":{"at":[1,2.5,-0.1],"f":[0.1]}})"},
        {command("X")
             .Flag("one")
             .Id(7)
             .Flag("two")
             .Parameter("o", Kite::Json::Object({{"k", Kite::Json::Null()}}))
             .ToString(),
         R"({"controller":"X","params":{"Additions":["one","two"],"o":{"k":null}},"id":"7"})"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(VessikError, KnowsItsNames) {
    EXPECT_EQ(Kite::EnumValues<VessikError>().size(), 87u);
    EXPECT_EQ(Kite::EnumToText(VessikError::ServerIsOnMaintenance), "ServerIsOnMaintenance");
    EXPECT_EQ(Kite::EnumToText(VessikError(10001)), "AuthenticationAttemptsExceeded");
    EXPECT_EQ(Kite::EnumToText(VessikError(9)), "9");
}
