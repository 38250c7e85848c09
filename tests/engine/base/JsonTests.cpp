/*
 * Checks how Json is read, converted, written and copied. Asking for what is not there gives a
 * value that reads as 0, false or empty, so a whole path can be followed without checks. Content
 * that is there but is no fitting number throws InvalidCastError, and a text that cannot be parsed
 * throws JsonError with its place.
 */
#include "engine/base/Json.h"

#include <gtest/gtest.h>

using namespace Kite;

TEST(Json, WhatIsNotThereReadsAsNothingAndTellsWhy) {
    Json data = Json::Parse(R"({"a": {"b": 7}, "list": [1, 2], "none": null, "word": "hi", "5": 5})");
    EXPECT_EQ(data["a"]["b"].Int(), 7);
    EXPECT_EQ(data["a"]["missing"]["deeper"].Int(), 0);

    // Missing means that an object or array lacks the entry; Absent means that the parent, a text
    // or null, can have no entries at all.
    EXPECT_EQ(data["missing"].Kind(), JsonKind::Missing);
    EXPECT_EQ(data["list"]["b"].Kind(), JsonKind::Missing);
    EXPECT_EQ(data["list"][2].Kind(), JsonKind::Missing);
    EXPECT_EQ(data["word"]["b"].Kind(), JsonKind::Absent);
    EXPECT_EQ(data["none"]["b"].Kind(), JsonKind::Absent);
    for (const Json* none : {&data["missing"], &data["none"], &data["word"]["b"]}) {
        EXPECT_TRUE(none->IsNone());
        EXPECT_FALSE(none->Bool());
        EXPECT_TRUE(none->Items().empty());
    }
    EXPECT_EQ(data["missing"].Text(), "");
    // A null that is present reads as the word, unlike a missing member.
    EXPECT_EQ(data["none"].Text(), "null");
    // An object can also be asked by position: its first member is "a".
    EXPECT_EQ(data[0]["b"].Int(), 7);
    EXPECT_TRUE(data["a"].Items().empty());
}

TEST(Json, NumbersAreReadFromNumbersAndNumericTexts) {
    Json data = Json::Parse(R"([41.9, "12", "1.5", "x", "", 3000000000, 9223372036854775807, 1e300, true, {}])");
    // Decimals are cut off, not rounded.
    EXPECT_EQ(data[0].Int(), 41);
    EXPECT_EQ(data[1].Int(), 12);
    EXPECT_EQ(data[2].Float(), 1.5f);
    EXPECT_EQ(data[5].Long(), 3000000000);
    // A double cannot hold this number exactly, so whole numbers must not pass through one.
    EXPECT_EQ(data[6].Long(), INT64_MAX);
    EXPECT_EQ(data[8].Text(), "true");
    EXPECT_THROW(data[3].Int(), InvalidCastError);
    // An empty text is no number and does not count as 0.
    EXPECT_THROW(data[4].Int(), InvalidCastError);
    EXPECT_THROW(data[5].Int(), InvalidCastError);
    EXPECT_THROW(data[7].Long(), InvalidCastError);
    EXPECT_THROW(data[7].Float(), InvalidCastError);
    EXPECT_THROW(data[8].Int(), InvalidCastError);
    EXPECT_THROW(data[9].Double(), InvalidCastError);
    EXPECT_EQ(Json(double(1ull << 63)).Kind(), JsonKind::Number);
    // 2^63 is one more than the largest int64_t. That largest value turns into this very double
    // when converted, so a check with "greater than" would let it pass.
    EXPECT_THROW(Json(double(1ull << 63)).Long(), InvalidCastError);
    // The decimals go before the range is checked, so this still fits.
    EXPECT_EQ(Json(-2147483648.5).Int(), INT32_MIN);
    EXPECT_EQ(Json(-9223372036854775808.0).Long(), INT64_MIN);
}

TEST(Json, WritesCompactTextInTheOrderOfFirstSetting) {
    Json request = Json::Object({{"controller", "RoomJoinCustom"}, {"params", Json::Object()}});
    // The float is written as 0.1, without the further digits it would show as a double.
    // "controller" is set a second time and keeps its first place.
    request.Set("id", 0.1f)
        .Set("controller", "User")
        .Set("flags", Json::Array({"a\n\"b\"\x01", true, Json::Null(), 5.0}));
    std::string text = R"({"controller":"User","params":{},"id":0.1,"flags":["a\n\"b\"\u0001",true,null,5]})";
    EXPECT_EQ(request.ToString(), text);
    EXPECT_EQ(Json::Parse(text), request);
    // A byte that is no UTF-8 is replaced when writing, while Parse refuses it, as a case further
    // down shows.
    EXPECT_EQ(Json("飞\xff").ToString(), "\"飞\uFFFD\"");
}

TEST(Json, CopiesAreIndependent) {
    Json first = Json::Object({{"list", Json::Array({1})}});
    Json second = first;
    second.Set("more", 2);
    // The list is a copy, so adding to it leaves "first" as it was.
    Json list = first["list"];
    list.Add(2);
    EXPECT_EQ(first.ToString(), R"({"list":[1]})");
    EXPECT_EQ(second.ToString(), R"({"list":[1],"more":2})");
    first.Set("self", first);  // a node may hold what it was
    EXPECT_EQ(first.ToString(), R"({"list":[1],"self":{"list":[1]}})");
}

TEST(Json, AMemberGivenTwiceHasItsLastValue) {
    // The last value wins but stands in the place of the first.
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3})").ToString(), R"({"a":3,"b":2})");
}

TEST(Json, ABrokenTextIsRefusedWithItsPlaceAndWithoutItsContent) {
    struct {
        const char* text;
        int line, column;
    } cases[] = {
        {"{\"key\":\n  \"secret\" 5}", 2, 12}, {"", 1, 1}, {"[1,\n2,\n", 3, 1}, {"{} x", 1, 4}, {"[\"\xff\"]", 1, 3}};
    for (auto& broken : cases) {
        try {
            Json::Parse(broken.text, "items.json");
            FAIL() << broken.text;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.Line(), broken.line) << error.what();
            EXPECT_EQ(error.Column(), broken.column) << error.what();
            EXPECT_EQ(std::string(error.what()).find("items.json, line "), 0u);
            // The message may end up in a log, so it must not quote the text.
            EXPECT_EQ(std::string(error.what()).find("secret"), std::string::npos);
        }
    }
    // So many open brackets must end in an error and not exhaust the stack.
    EXPECT_THROW(Json::Parse(std::string(1000000, '[')), JsonError);
}
