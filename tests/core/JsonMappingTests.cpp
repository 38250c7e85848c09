#include <gtest/gtest.h>

#include "core/extensions/DictionaryExtensions.h"
#include "core/json/JsonMappingExtension.h"

using namespace Kite;
using namespace Corvane::Falvora;

namespace {

enum class Currency { Soft, Hard, Pvp };

struct ServerConfig {
    std::string IP, IPv6 = "none";
    int Port = 0;
    Currency Kind = Currency::Pvp;
    static void Describe(JsonRecord<ServerConfig>& json);
};

struct GameConfig {
    ServerConfig Server;
    static void Describe(JsonRecord<GameConfig>& json);
};

struct Offer {
    int Key = 0, Count = 5;
    std::vector<Offer> Slots;
    static void Describe(JsonRecord<Offer>& json);
};

/// Everything that a member can be, and be told.
struct Profile : Offer {
    int64_t Visit = 0;
    float Ratio = 0;
    bool IsDeveloper = false;
    int Points = 7;
    Vector3 Place{1, 1, 1};
    Json Raw;
    std::vector<bool> Flags;
    std::shared_ptr<Offer> Meta = std::make_shared<Offer>();
    std::optional<int> Mark;
    Dictionary<Currency, int> Balance;
    Dictionary<int, Offer> Offers;
    Dictionary<std::string, Offer> OffersByName;
    std::vector<int> Doubled;
    int Mass = 0;
    int set = 0, completed = 0;

    void SetLevel(int level) { set = level * 10; }
    void OnDataSerialized() { completed = set + 1; }
    static void Describe(JsonRecord<Profile>& json);
};

struct Doubler {
    std::vector<int> Deserialize(const Json& node) { return {node[0].Int() * 2}; }
};

/// As item definitions are: shared by all, never copied.
struct Definition {
    int Key = 0;
    Definition() = default;
    Definition(const Definition&) = delete;
    void OnDataSerialized() { Key++; }
    static void Describe(JsonRecord<Definition>& json) { json.Field<&Definition::Key>("key"); }
};

struct DefinitionReader {
    std::shared_ptr<Definition> Deserialize(const Json& node) {
        auto definition = std::make_shared<Definition>();
        definition->Key = node["other"].Int();
        return definition;
    }
};

struct Chests {
    std::vector<Offer> list;
    Chests() = default;
    explicit Chests(std::vector<Offer> all) : list(std::move(all)) {}
    static void Describe(JsonRecord<Chests>& json) { json.FromList<Offer>(); }
};

void ServerConfig::Describe(JsonRecord<ServerConfig>& json) {
    json.Field<&ServerConfig::IP>("ip");
    json.Field<&ServerConfig::IPv6>("ipv6").IsOptional();
    json.Field<&ServerConfig::Port>("port");
    json.Field<&ServerConfig::Kind>("kind").IsOptional();
}

void GameConfig::Describe(JsonRecord<GameConfig>& json) {
    json.Field<&GameConfig::Server>("socket_server");
}

void Offer::Describe(JsonRecord<Offer>& json) {
    json.Field<&Offer::Key>("key");
    json.Field<&Offer::Count>("count").IsOptional();
    json.Field<&Offer::Slots>("slots").IsOptional();
}

void Profile::Describe(JsonRecord<Profile>& json) {
    json.Inherit<Offer>();
    json.Field<&Profile::Visit>("last_visit");
    json.Field<&Profile::Ratio>("ratio");
    json.Field<&Profile::IsDeveloper>("developer");
    json.Field<&Profile::Points>("counters.points.left").IsOptional();
    json.Field<&Profile::Place>("place");
    json.Field<&Profile::Raw>("raw");
    json.Field<&Profile::Flags>("flags");
    json.Field<&Profile::Meta>("meta").CanBeNull();
    json.Field<&Profile::Mark>("mark").IsOptional();
    json.Field<&Profile::Balance>("balance");
    json.Field<&Profile::Offers>("offers");
    json.Field<&Profile::OffersByName>("offers").KeyPropertyName("name");
    json.Field<&Profile::Doubled>("doubled").CustomSerializer<Doubler>();
    json.Field<&Profile::Mass>("Mass").IsParameter();
    json.Field<&Profile::SetLevel>("level");
}

constexpr const char* ProfileText = R"({
    "key": 3, "last_visit": 5000000000, "ratio": "0.5", "developer": true, "counters": {"points": {}},
    "place": {"x": 1, "y": 2, "z": 3}, "raw": [1, {"a": 2}], "flags": [true, false], "meta": {}, "mark": 4,
    "balance": [{"key": 1, "value": 10}, {"key": "Soft", "value": 20}],
    "offers": [{"custom_key": 9, "id": 6, "key": 1, "name": "b"}, {"id": 2, "key": 2, "name": "a", "slots": [{"key": 8}]}],
    "doubled": [21], "custom_parameters": {"Mass": 12.7}, "level": 4, "ignored": null})";

/// The failure that mapping the text to T gives.
template <class T>
DeserializeException FailureOf(std::string_view text) {
    try {
        JsonMappingExtension::Deserialize<T>(text);
    } catch (const DeserializeException& failure) {
        return failure;
    }
    ADD_FAILURE() << "mapped without complaint: " << text;
    return DeserializeException(std::make_shared<Kite::Error>(""), "");
}

}  // namespace

TEST(JsonMapping, FillsEveryKindOfMember) {
    auto profile = JsonMappingExtension::Deserialize<Profile>(ProfileText);
    EXPECT_EQ(profile.Key, 3);
    EXPECT_EQ(profile.Count, 5);
    EXPECT_EQ(profile.Visit, 5000000000);
    EXPECT_EQ(profile.Ratio, 0.5f);
    EXPECT_TRUE(profile.IsDeveloper);
    EXPECT_EQ(profile.Points, 7);
    EXPECT_EQ(profile.Place, Vector3(1, 2, 3));
    EXPECT_EQ(profile.Raw.ToString(), R"([1,{"a":2}])");
    EXPECT_EQ(profile.Flags, (std::vector{true, false}));
    EXPECT_EQ(profile.Meta, nullptr);
    EXPECT_EQ(profile.Mark, 4);
    EXPECT_EQ(profile.Balance, (Dictionary<Currency, int>{{Currency::Hard, 10}, {Currency::Soft, 20}}));
    EXPECT_EQ(profile.Offers.At(9).Key, 1);
    EXPECT_EQ(profile.Offers.At(2).Slots.at(0).Key, 8);
    EXPECT_EQ(profile.OffersByName.At("a").Key, 2);
    EXPECT_EQ(profile.Doubled, std::vector{42});
    EXPECT_EQ(profile.Mass, 12);
    EXPECT_EQ(profile.completed, 41);
}

TEST(JsonMapping, TheTextNullIsNoValueAndJsonNullAFailure) {
    auto server = JsonMappingExtension::Deserialize<ServerConfig>(R"({"ip": "null", "port": "null", "kind": "null"})");
    EXPECT_EQ(server.IP, "");
    EXPECT_EQ(server.Port, 0);
    EXPECT_EQ(server.Kind, Currency::Soft);
    EXPECT_EQ(server.IPv6, "none");
    EXPECT_EQ(JsonMappingExtension::Deserialize<std::shared_ptr<ServerConfig>>("\"null\""), nullptr);
    EXPECT_EQ(FailureOf<ServerConfig>(R"({"ip": "", "port": 1, "ipv6": null})").ErrorCode(), 1);
}

TEST(JsonMapping, AFailureTellsTheWayToTheMember) {
    auto failure = FailureOf<GameConfig>(R"({"socket_server": {"ip": "127.0.0.1"}})");
    EXPECT_EQ(failure.Trace(),
              "\n\nDeserialize stacktrace: "
              "\n1) Int32,  [json field: \"port\"],  [field name: \"Port\"]"
              "\n2) ServerConfig,  [json field: \"socket_server\"],  [field name: \"Server\"]"
              "\n3) GameConfig\n\n");
    EXPECT_STREQ(failure.InnerException().what(),
                 "JSON_D_ERR_CODE: 12\r\nError parsing ServerConfig. Can not find field: \"port\"!"
                 "\nJSON: {\"ip\":\"127.0.0.1\"}");

    // Members of a collection's elements and of a base class name the class that declares them.
    std::string text = ProfileText;
    text.replace(text.find("\"key\": 8"), 8, "\"key\": []");
    EXPECT_NE(
        FailureOf<Profile>(text).Trace().find("\n1) Offer --> Int32,  [json field: \"key\"],  [field name: \"Key\"]"
                                              "\n2) Offer --> List<Offer>,  [json field: \"slots\"],"),
        std::string::npos)
        << FailureOf<Profile>(text).Trace();
    text = ProfileText;
    text.replace(text.find("\"level\": 4"), 10, "\"level\": \"high\"");
    auto wrongLevel = FailureOf<Profile>(text);
    EXPECT_NE(wrongLevel.Trace().find("[property name: \"SetLevel\"]"), std::string::npos);
    EXPECT_NE(std::string(wrongLevel.what()).find("Can not parse Text as Int32, Node value: high\nJSON: \"high\""),
              std::string::npos);
    // Nothing of a failed mapping is left for the next one.
    EXPECT_EQ(FailureOf<GameConfig>("null").Trace(), "");
}

TEST(JsonMapping, FailureCodes) {
    using Ints = Dictionary<int, int>;
    struct Nothing {
        static void Describe(JsonRecord<Nothing>&) {}
    };
    struct Unnamed {
        int a;
        static void Describe(JsonRecord<Unnamed>& json) { json.Field<&Unnamed::a>(""); }
    };
    EXPECT_EQ(FailureOf<Ints>(R"([{"value": 1}])").ErrorCode(), 3);
    EXPECT_EQ((FailureOf<Dictionary<int, Offer>>(R"([{"value": 1}])").ErrorCode()), 5);
    EXPECT_EQ(FailureOf<Ints>(R"([{"key": 1, "value": 2}, {"key": 1, "value": 3}])").ErrorCode(), 6);
    EXPECT_EQ(FailureOf<Nothing>("{}").ErrorCode(), 8);
    EXPECT_EQ(FailureOf<Offer>("[1]").ErrorCode(), 9);
    EXPECT_EQ(FailureOf<Unnamed>("{}").ErrorCode(), 10);
    EXPECT_NE(std::string(FailureOf<GameConfig>("5").what()).find("json type: Single, member type: ServerConfig"),
              std::string::npos);
    auto noArray = FailureOf<std::vector<int>>("{}");
    EXPECT_EQ(noArray.ErrorCode(), 0);
    EXPECT_NE(std::string(noArray.what()).find("Json array"), std::string::npos);

    std::string what = FailureOf<Offer>("{\"a\": \"" + std::string(1492, 'x') + "\"}").InnerException().what();
    std::string notice = "\r\n[custom crop message(more 1200 symbols)...]";
    EXPECT_EQ(what.size() - what.find("{\"a\""), 1200 + notice.size());
    EXPECT_TRUE(what.ends_with(notice));
}

TEST(JsonMapping, OtherEntries) {
    Json list = Json::Parse(R"([{"key": 1}, {"key": 2}])");
    EXPECT_EQ(JsonMappingExtension::Deserialize<Chests>(list).list.size(), 2u);
    EXPECT_EQ(JsonMappingExtension::ToList<Offer>(list)[1].Key, 2);
    EXPECT_EQ((JsonMappingExtension::Deserialize<std::vector<int>, Doubler>(Json::Parse("[4]"))), std::vector{8});
    EXPECT_EQ(MetaStringJSON<Offer>().Deserialize(R"("key": 5, "count": 6)").Count, 6);
    auto byName = JsonMappingExtension::DeserializeDictionary<Dictionary<std::string, Offer>>(
        Json::Parse(R"([{"key": 1, "name": "x"}])"), "name");
    EXPECT_EQ(byName.At("x").Key, 1);

    using Shared = std::shared_ptr<Definition>;
    EXPECT_EQ(JsonMappingExtension::ToList<Shared>(list)[1]->Key, 3);
    EXPECT_EQ((JsonMappingExtension::Deserialize<Shared, DefinitionReader>(Json::Parse(R"({"other": 7})"))->Key), 8);

    struct Extender {
        void DeserializeExtended(const Json& node, Offer& result) { result.Count = node["more"].Int(); }
    };
    EXPECT_EQ(
        (JsonMappingExtension::DeserializeExtended<Offer, Extender>(Json::Parse(R"({"key": 1, "more": 2})")).Count), 2);

    Dictionary<Currency, int> prices{{Currency::Pvp, 3}, {Currency::Soft, 1}};
    Json pairs = Utilities::Extensions::DictionaryExtensions::Serialize(prices);
    EXPECT_EQ(pairs.ToString(), R"([{"key":"Pvp","value":"3"},{"key":"Soft","value":"1"}])");
    EXPECT_EQ((JsonMappingExtension::Deserialize<Dictionary<Currency, int>>(pairs)), prices);
}

TEST(TypeNames, ReadLikeTheRecordsAreWritten) {
    using Utilities::Utility::GetFullName;
    EXPECT_EQ((GetFullName<Dictionary<std::string, std::vector<int>>>(true)), "Dictionary<String, List<Int32>>");
    EXPECT_EQ((GetFullName<std::vector<std::shared_ptr<const JsonParseException>>>(true)), "List<JsonParseException>");
    EXPECT_EQ(GetFullName<JsonParseException>(false), "Corvane.Falvora.JsonParseException");
    EXPECT_EQ(GetFullName<MetaStringJSON<JsonParseException>>(true), "MetaStringJSON<JsonParseException>");
    EXPECT_EQ(GetFullName<Currency>(false), "Currency");
}
