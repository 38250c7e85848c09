#include <algorithm>
#include <chrono>
#include <cmath>
#include <set>
#include <sstream>

#include "server/content/Content.h"
#include "server/content/ContentRules.h"
#include "server/content/Field.h"

namespace Corvane::Falvora::Server {
namespace {

/// Parameters that the client reads as whole numbers.
const std::set<std::string, std::less<>> WholeParameters = {"Hitpoints", "RadarRange",   "ReloadCount",
                                                            "AmmoCount", "ClipSize",     "LockCount",
                                                            "Accuracy",  "CannonsCount", "Count"};

const std::set<std::string, std::less<>> WeaponParameters = {
    "Speed",        "Range",      "OptimalRange", "Overheat",  "Cooling",   "MinDamage",    "MaxDamage",
    "DamageRadius", "HitRadius",  "Impulse",      "Mobility",  "FireDelay", "ReloadPeriod", "LockTime",
    "LockCone",     "TimeToLive", "ReloadCount",  "AmmoCount", "ClipSize",  "LockCount",    "Accuracy"};

Json ParameterValue(std::string_view parameter, double value) {
    if (WholeParameters.contains(parameter)) return static_cast<int>(std::lround(value));
    return std::round(value * 10000) / 10000;
}

std::string WithoutBlanks(std::string text) {
    std::erase(text, ' ');
    return text;
}

std::int64_t SecondsOfDay(const Field& field) {
    int year = 0, month = 0, day = 0;
    char dash = 0, dash2 = 0;
    std::istringstream text(field.Text());
    text >> year >> dash >> month >> dash2 >> day;
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    if (!text || dash != '-' || dash2 != '-' || !date.ok()) field.Fail("should be a date like 2026-12-31");
    return std::chrono::sys_days(date).time_since_epoch().count() * SecondsPerDay;
}

struct Price {
    int amount = 0;
    Currency currency = Currency::Soft;
    int level = 1;
};

Price ReadPrice(const Field& field) {
    field.AllowOnly({"soft", "hard", "level"});
    if (field.Has("soft") == field.Has("hard")) field.Fail("needs either soft or hard");
    Price price;
    price.currency = field.Has("hard") ? Currency::Hard : Currency::Soft;
    price.amount = field[field.Has("hard") ? "hard" : "soft"].Integer();
    price.level = field.Integer("level", 1);
    return price;
}

/// Reads the authored files in the order in which they build on each other.
class ContentLoader {
public:
    explicit ContentLoader(const std::filesystem::path& folder) : _folder(folder) {}

    Content Load() {
        LoadUpgrades();
        LoadWeapons();
        LoadEquipment();
        LoadAircraft();
        LoadShop();
        LoadBattle();
        LoadProgress();
        LoadGame();
        AddOffers();
        return std::move(_content);
    }

private:
    struct WeaponClass {
        Field field;
        std::string fits;
    };

    // Items.

    /// Turns a plan (growth by level) into the levels of every group.
    Json Upgrades(const Field& item, const std::string& planName, const Json& parameters, int itemLevel) {
        const Field plan = (*_upgrades)["plans"][planName];
        const std::vector<Field> prices = plan["prices"].List();
        const std::vector<Field> chances = plan["chances"].List();
        if (prices.size() != chances.size() || prices.empty()) plan.Fail("needs a chance for every price");

        Json groups = Json::array();
        for (const auto& [name, growth] : plan["groups"].Members()) {
            Json levels = Json::array();
            for (std::size_t step = 0; step < prices.size(); ++step) {
                Json values = Json::object();
                for (const auto& [parameter, rate] : growth.Members()) {
                    if (!parameters.contains(parameter)) item.Fail("has no " + parameter + ", which it should upgrade");
                    const double base = parameters[parameter].get<double>();
                    values[parameter] =
                        ParameterValue(parameter, base * (1 + rate.Number(-0.2, 1) * static_cast<double>(step + 1)));
                }
                levels.push_back({{"level", step + 1},
                                  {"chance", chances[step].Number(0, 1)},
                                  {"count", prices[step].Integer(1) * itemLevel},
                                  {"parameters", values}});
            }
            groups.push_back({{"name", name}, {"items", levels}});
        }
        return groups;
    }

    void AddItem(const Field& field, int group, Json parameters, const std::vector<Slot>& slots,
                 const std::string& plan) {
        Item item{field["key"].Integer(1),
                  group,
                  field.Integer("level", 1),
                  field.Integer("rarity", 0),
                  field["name"].Text(),
                  slots,
                  {}};
        if (item.rarity > 3) field["rarity"].Fail("should lie between 0 and 3");
        if (item.rarity > 0) parameters["Rarity"] = item.rarity;

        Json wire = {{"key", item.key},     {"group_key", group},
                     {"name", item.name},   {"game_model_name", field.Text("model", WithoutBlanks(item.name))},
                     {"level", item.level}, {"custom_parameters", parameters}};
        if (!slots.empty()) {
            wire["slots"] = Json::array();
            for (const Slot& slot : slots)
                wire["slots"].push_back({{"slot_id", slot.id}, {"object_keys", slot.accepts}});
        }
        if (!plan.empty()) {
            wire["upgrades"] = Upgrades(field, plan, parameters, item.level);
            for (const Json& authored : wire["upgrades"]) {
                UpgradeGroup upgrade{authored["name"], {}};
                for (const Json& level : authored["items"]) upgrade.steps.push_back({level["count"], level["chance"]});
                item.upgrades.push_back(upgrade);
            }
        }

        if (!_content.items.emplace(item.key, item).second) field["key"].Fail("is taken by another item");
        if (!_keys.emplace(item.name, item.key).second) field["name"].Fail("is taken by another item");
        if (field.Has("price")) _itemPrices[item.key] = ReadPrice(field["price"]);
        _content.answers.items["items"].push_back(std::move(wire));
    }

    int ItemKey(const Field& name) const {
        const auto found = _keys.find(name.Text());
        if (found == _keys.end()) name.Fail("names no item");
        return found->second;
    }

    void LoadUpgrades() {
        _upgrades = Field::OfFile(_folder / "upgrades.json");
        _upgrades->AllowOnly({"points", "plans"});
        _content.answers.items = {{"items", Json::array()}, {"upgrade_points", Json::array()}};
        for (const Field& points : (*_upgrades)["points"].List()) {
            points.AllowOnly({"key", "name", "groups", "price"});
            const int key = points["key"].Integer(1);
            std::vector<int> groups;
            for (const Field& group : points["groups"].List()) groups.push_back(group.Integer(1, 24));
            _content.answers.items["upgrade_points"].push_back(
                {{"Key", key}, {"Name", points["name"].Text()}, {"GroupKeys", groups}});
            _content.pointGroups[key] = groups;
            _pointKeys[points["name"].Text()] = key;
            if (points.Has("price")) _pointPrices[key] = ReadPrice(points["price"]);
        }
    }

    /// The parameters of a weapon or of a gun that stands somewhere: those of its class, then its own.
    static Json ParametersOf(const Field& weaponClass, const Field& item) {
        Json parameters = weaponClass["fixed"].Raw();
        for (const auto& [name, value] : weaponClass["stats"].Members())
            parameters[name] = ParameterValue(name, value.Number(0));
        if (item.Has("fixed")) parameters.update(item["fixed"].Raw());
        if (item.Has("stats")) {
            for (const auto& [name, value] : item["stats"].Members()) {
                if (!WeaponParameters.contains(name) && name != "Hitpoints") value.Fail("is no parameter of a weapon");
                parameters[name] = ParameterValue(name, value.Number(0));
            }
        }
        return parameters;
    }

    void LoadWeapons() {
        _weapons = Field::OfFile(_folder / "weapons.json");
        _weapons->AllowOnly({"classes", "weapons"});
        const Field equipment = Field::OfFile(_folder / "equipment.json");
        std::vector<int> smokes;
        for (const Field& cosmetic : equipment["cosmetics"].List()) {
            if (cosmetic["kind"].Text() == "smoke") smokes.push_back(cosmetic["key"].Integer(1));
        }
        for (const Field& weapon : (*_weapons)["weapons"].List()) {
            weapon.AllowOnly({"key", "name", "class", "level", "rarity", "price", "stats", "fits", "model"});
            const Field weaponClass = (*_weapons)["classes"][weapon["class"].Text()];
            const int group = weaponClass["group"].Integer(1, 24);
            if (!ItemGroup::IsWeapon(group)) weaponClass["group"].Fail("is no group of weapons");
            const bool smokes_ =
                weaponClass["upgrades"].Text() == "missile" || weaponClass["upgrades"].Text() == "rocket";
            AddItem(weapon, group, ParametersOf(weaponClass, weapon),
                    smokes_ ? std::vector<Slot>{{"Smoke", smokes}} : std::vector<Slot>{},
                    weaponClass["upgrades"].Text());
            _fits[weapon.Text("fits", weaponClass["fits"].Text())].push_back(weapon["key"].Integer());
        }
    }

    void LoadEquipment() {
        const Field file = Field::OfFile(_folder / "equipment.json");
        file.AllowOnly({"traps", "motherships", "structures", "air_defence", "cosmetics", "skin_price", "kits"});
        _skinPrice = ReadPrice(file["skin_price"]);

        for (const Field& trap : file["traps"].List()) {
            Json parameters = {{"LocalizationName", trap["name"].Text()}};
            for (const auto& [name, value] : trap["stats"].Members())
                parameters[name] = ParameterValue(name, value.Number(0));
            AddItem(trap, ItemGroup::Trap, parameters, {}, "trap");
            _traps.push_back(trap["key"].Integer());
        }

        std::vector<int> structures;
        for (const Field& structure : file["structures"].List()) {
            Json parameters = ParametersOf((*_weapons)["classes"][structure["class"].Text()], structure);
            parameters["Type"] = structure["type"].Integer(0, 4);
            AddItem(structure, ItemGroup::Structure, parameters, {}, "turret");
            structures.push_back(structure["key"].Integer());
        }
        for (const Field& mothership : file["motherships"].List()) {
            Json parameters = Json::object();
            for (const auto& [name, value] : mothership["stats"].Members())
                parameters[name] = ParameterValue(name, value.Number(0));
            std::vector<Slot> turrets;
            for (int turret = 1; turret <= mothership["turrets"].Integer(1, 9); ++turret) {
                turrets.push_back({std::to_string(turret), structures});
            }
            AddItem(mothership, ItemGroup::Mothership, parameters, turrets, "mothership");
        }
        for (const Field& unit : file["air_defence"].List()) {
            Json parameters = ParametersOf((*_weapons)["classes"][unit["class"].Text()], unit);
            parameters["Type"] = unit["type"].Integer(0, 4);
            parameters["AzimuthAngle"] = unit["azimuth"].Number(0, 180);
            parameters["ElevationAngle"] = unit["elevation"].Number(0, 90);
            parameters["ZenithAngle"] = unit["zenith"].Number(0, 90);
            AddItem(unit, ItemGroup::AirDefence, parameters, {}, "turret");
        }

        for (const Field& cosmetic : file["cosmetics"].List()) {
            static const std::map<std::string, int> groups = {
                {"label", ItemGroup::Label}, {"engine", ItemGroup::EngineFire}, {"smoke", ItemGroup::RocketSmoke}};
            const auto group = groups.find(cosmetic["kind"].Text());
            if (group == groups.end()) cosmetic["kind"].Fail("should be label, engine or smoke");
            AddItem(cosmetic, group->second, {{"LocalizationName", cosmetic["name"].Text()}}, {}, "");
            _cosmetics[group->second].push_back(cosmetic["key"].Integer());
        }
        for (const Field& kit : file["kits"].List()) _kits.push_back(kit);
    }

    /// What a slot takes ("light medium"): weapons up to the aircraft's own level. First the one
    /// that an aircraft of this level comes with, then the others from the plain to the rare.
    std::vector<int> WeaponsFor(const Field& kinds, int level) const {
        std::vector<int> keys;
        std::istringstream words(kinds.Text());
        for (std::string kind; words >> kind;) {
            const auto fitting = _fits.find(kind);
            if (fitting == _fits.end()) kinds.Fail("names the unknown weapon kind " + kind);
            for (const int key : fitting->second) {
                if (_content.items.at(key).level <= level) keys.push_back(key);
            }
        }
        std::sort(keys.begin(), keys.end(), [this](int left, int right) {
            const Item& a = _content.items.at(left);
            const Item& b = _content.items.at(right);
            if (a.rarity != b.rarity) return a.rarity < b.rarity;
            if (a.level != b.level) return a.level > b.level;
            const auto price = [this](int key) { return _itemPrices.contains(key) ? _itemPrices.at(key).amount : 0; };
            return std::pair(price(left), left) < std::pair(price(right), right);
        });
        return keys;
    }

    void LoadAircraft() {
        const Field file = Field::OfFile(_folder / "aircraft.json");
        std::vector<int> aircraftKeys;
        std::map<std::string, std::vector<int>> skinsOf;
        for (const Field& aircraft : file["aircraft"].List()) {
            aircraft.AllowOnly({"key", "name", "short_name", "model", "level", "rarity", "role", "flag", "look",
                                "stats", "weapons", "skins", "skins_of", "price"});
            const int level = aircraft["level"].Integer(1, 3);
            Json parameters = {{"LocalizationRole", aircraft["role"].Text()},
                               {"ShortName", aircraft["short_name"].Text()},
                               {"Flag", aircraft["flag"].Integer(0, 7)},
                               {"RespawnCount", 0}};
            for (const char* name :
                 {"Mass", "AfterburnerCoef", "LiftFullCoef", "SoundBarrier", "HalvingAltitude", "Hitpoints", "Fuel",
                  "FuelRegen", "FuelSpend", "RadarRange", "Visibility", "RadarPower", "Speed", "EngineThrustForce"}) {
                parameters[name] = ParameterValue(name, aircraft["stats"][name].Number(0.01));
            }

            std::vector<Slot> slots;
            for (const auto& [slot, kinds] : aircraft["weapons"].Members())
                slots.push_back({slot, WeaponsFor(kinds, level)});
            const std::string name = aircraft["name"].Text();
            std::vector<int>& skins = skinsOf[name];
            if (aircraft.Has("skins_of")) {
                skins = skinsOf[aircraft["skins_of"].Text()];
            } else {
                for (const auto& [skin, key] : aircraft["skins"].Members()) skins.push_back(key.Integer(1));
            }
            slots.push_back({"Skin", skins});
            slots.push_back({"Label", _cosmetics[ItemGroup::Label]});
            slots.push_back({"Engine", _cosmetics[ItemGroup::EngineFire]});
            slots.push_back({"Trap", _traps});
            AddItem(aircraft, ItemGroup::Aircraft, parameters, slots, "aircraft");
            aircraftKeys.push_back(aircraft["key"].Integer());
            if (!aircraft.Has("skins_of")) AddSkins(aircraft);
        }
        for (const Field& kit : _kits) AddItem(kit, ItemGroup::Kit, Json::object(), {{"Plane", aircraftKeys}}, "");
    }

    void AddSkins(const Field& aircraft) {
        const std::string model = aircraft.Text("model", WithoutBlanks(aircraft["name"].Text()));
        for (const auto& [skin, key] : aircraft["skins"].Members()) {
            const std::string name = model + "_" + skin;
            const int level = aircraft["level"].Integer();
            if (!_content.items.emplace(key.Integer(), Item{key.Integer(), ItemGroup::Skin, level, 0, name, {}, {}})
                     .second) {
                key.Fail("is taken by another item");
            }
            _keys[name] = key.Integer();
            _itemPrices[key.Integer()] = {_skinPrice.amount * level, _skinPrice.currency, _skinPrice.level};
            _content.answers.items["items"].push_back(
                {{"key", key.Integer()},
                 {"group_key", ItemGroup::Skin},
                 {"name", name},
                 {"game_model_name", name},
                 {"level", level},
                 {"custom_parameters", {{"LocalizationName", skin}, {"TargetIemKey", aircraft["key"].Integer()}}}});
        }
    }

    // Rewards.

    static Json RewardOf(RewardType type, int value, int count) {
        return {{"reward_type", static_cast<int>(type)}, {"value", value}, {"count", count}};
    }

    /// One object may name several currencies: {"soft": 100, "experience": 20}.
    std::vector<Json> ReadReward(const Field& field) {
        field.AllowOnly({"soft", "hard", "experience", "event_points", "multiply", "points", "chest", "item", "unarmed",
                         "count", "chance"});
        const int count = field.Integer("count", 1);
        std::vector<Json> rewards;
        if (field.Has("soft")) rewards.push_back(RewardOf(RewardType::Soft, field["soft"].Integer(1), 0));
        if (field.Has("hard")) rewards.push_back(RewardOf(RewardType::Hard, field["hard"].Integer(1), 0));
        if (field.Has("experience"))
            rewards.push_back(RewardOf(RewardType::Experience, field["experience"].Integer(1), 0));
        if (field.Has("event_points"))
            rewards.push_back(RewardOf(RewardType::EventPoints, field["event_points"].Integer(1), 0));
        if (field.Has("multiply"))
            rewards.push_back(RewardOf(RewardType::RewardMultiply, field["multiply"].Integer(1, 500), 1));
        if (field.Has("points")) {
            const auto points = _pointKeys.find(field["points"].Text());
            if (points == _pointKeys.end()) field["points"].Fail("names no upgrade points");
            rewards.push_back(RewardOf(RewardType::UpgradePoints, points->second, count));
        }
        if (field.Has("chest")) rewards.push_back(RewardOf(RewardType::Chest, ChestKey(field["chest"]), count));
        if (field.Has("item")) {
            Json reward = RewardOf(RewardType::Item, ItemKey(field["item"]), count);
            reward["meta"] = BundleOf(ItemKey(field["item"]));
            if (field.Flag("unarmed", false)) reward["meta"].erase("slots");
            rewards.push_back(reward);
        }
        if (rewards.empty()) field.Fail("rewards nothing");
        return rewards;
    }

    std::vector<Json> ReadRewards(const Field& owner) {
        if (!owner.Has("reward")) return {};
        const Field field = owner["reward"];
        if (field.Raw().is_object()) return ReadReward(field);
        std::vector<Json> rewards;
        for (const Field& element : field.List()) {
            for (Json& reward : ReadReward(element)) rewards.push_back(std::move(reward));
        }
        return rewards;
    }

    /// Things of which one is drawn; their chances are percents.
    std::vector<Json> ReadChances(const Field& list) {
        std::vector<Json> chances;
        double sum = 0;
        for (const Field& element : list.List()) {
            Json reward = ReadReward(element).front();
            reward["probability"] = element["chance"].Number(0.01, 100);
            sum += reward["probability"].get<double>();
            for (const Json& other : chances) {
                if (other["reward_type"] == reward["reward_type"] && other["value"] == reward["value"] &&
                    other["count"] == reward["count"]) {
                    element.Fail("is there twice");
                }
            }
            chances.push_back(std::move(reward));
        }
        if (std::abs(sum - 100) > 0.001) list.Fail("has chances that don't add up to 100");
        return chances;
    }

    int ChestKey(const Field& name) const {
        const auto found = _chestKeys.find(name.Text());
        if (found == _chestKeys.end()) name.Fail("names no chest");
        return found->second;
    }

    /// An item as it is sold or won: an aircraft comes with a gun and a first missile.
    const Json& BundleOf(int key) {
        const auto known = _content.bundles.find(key);
        if (known != _content.bundles.end()) return known->second;
        const Item& item = _content.items.at(key);
        Json bundle = {{"item_object_key", key}, {"count", 1}, {"upgrades", Json::array()}};
        if (item.group == ItemGroup::Aircraft) {
            bundle["slots"] = Json::array();
            for (const Slot& slot : item.slots) {
                const bool armed = (slot.id == "Cannon" || slot.id == "1") && !slot.accepts.empty();
                bundle["slots"].push_back({{"item_object_key", armed ? slot.accepts.front() : 0},
                                           {"count", armed ? 1 : 0},
                                           {"upgrades", Json::array()}});
            }
        }
        return _content.bundles[key] = bundle;
    }

    // The shop.

    void AddOffer(const char* list, const Offer& offer, int itemKey, double discount = 0) {
        _content.offers[offer.key] = offer;
        _content.answers.shop[list].push_back({{"key", offer.key},
                                               {"price", offer.price},
                                               {"item_key", itemKey},
                                               {"opt_value", offer.amount},
                                               {"required_key", 0},
                                               {"price_type", static_cast<int>(offer.currency)},
                                               {"discount", discount},
                                               {"required_level", offer.level},
                                               {"is_new", false},
                                               {"max_personal_discount", 0},
                                               {"hidden", offer.lesson.has_value()}});
    }

    void LoadShop() {
        const Field file = Field::OfFile(_folder / "shop.json");
        file.AllowOnly({"chests", "services", "event_points", "bank", "special_offers", "tutorial_offers"});
        for (const char* list : {"chest", "chest_open", "other", "upgrade_point", "item_object", "event_money"}) {
            _content.answers.shop[list] = Json::array();
        }
        for (const Field& chest : file["chests"].List()) _chestKeys[chest["name"].Text()] = chest["key"].Integer(1);

        _content.answers.game["chests"] = Json::array();
        for (const Field& field : file["chests"].List()) {
            field.AllowOnly({"key", "name", "type", "rate", "price", "contents"});
            const Chest chest{field["key"].Integer(1), field["name"].Text(), ReadChances(field["contents"])};
            _content.answers.game["chests"].push_back({{"key", chest.key},
                                                       {"chest_type", field["type"].Integer(0, 6)},
                                                       {"items_list", chest.contents},
                                                       {"name", chest.name},
                                                       {"count", 1},
                                                       {"drop_rate", field["rate"].Integer(0, 3)}});
            if (!_content.chests.emplace(chest.key, chest).second) field["key"].Fail("is taken by another chest");
            if (field.Has("price")) {
                const Price price = ReadPrice(field["price"]);
                AddOffer("chest",
                         {ChestOffers + chest.key, Offer::Kind::Chest, price.amount, price.currency, chest.key, 1,
                          price.level},
                         chest.key);
            }
        }

        static const std::map<std::string, int> services = {{"ChangeName", 3}, {"ChangeNameColor", 4}};
        for (const auto& [name, field] : file["services"].Members()) {
            if (!services.contains(name)) field.Fail("is no service");
            AddOffer("other",
                     {field["key"].Integer(1), Offer::Kind::Service, field["hard"].Integer(0), Currency::Hard,
                      services.at(name), 1, 1},
                     services.at(name));
        }
        for (const Field& field : file["event_points"].List()) {
            const Price price = ReadPrice(field["price"]);
            AddOffer("event_money",
                     {field["key"].Integer(1), Offer::Kind::EventPoints, price.amount, price.currency, 0,
                      field["amount"].Integer(1), price.level},
                     0);
        }
        LoadBank(file);
        for (const Field& field : file["tutorial_offers"].List()) AddTutorialOffer(field);
    }

    void AddTutorialOffer(const Field& field) {
        const Price price = ReadPrice(field["price"]);
        const int item = ItemKey(field["sells"]);
        const Lesson lesson{field["lesson"]["id"].Integer(1), field["lesson"]["step"].Integer(1)};
        AddOffer(
            "item_object",
            {field["key"].Integer(1), Offer::Kind::Item, price.amount, price.currency, item, 1, price.level, lesson},
            item);
        BundleOf(item);
    }

    /// The catalogue for real money. The client's store sells it, and Shop::Redeem grants it.
    void LoadBank(const Field& file) {
        _content.answers.payment = Json::array();
        _content.answers.products = Json::array();
        const auto add = [this](const Field& field, int key, int type, int value) {
            _content.answers.payment.push_back({{"key", key},
                                                {"view_status", 0},
                                                {"item_id", field["product"].Text()},
                                                {"gate_type", 1},
                                                {"type", type},
                                                {"value", value},
                                                {"discount", field.Integer("discount", 0)},
                                                {"is_hit", field.Flag("hit", false)}});
            _content.answers.products.push_back(field["product"].Text());
        };
        static const std::map<std::string, int> kinds = {{"hard", 0}, {"soft", 1}, {"event points", 8}};
        for (const Field& field : file["bank"].List()) {
            if (!kinds.contains(field["kind"].Text())) field["kind"].Fail("should be hard, soft or event points");
            add(field, field["key"].Integer(1), kinds.at(field["kind"].Text()), field["amount"].Integer(1));
        }
        for (const Field& field : file["special_offers"].List()) {
            constexpr int specialOffer = 2;
            const SpecialOffer offer{field["key"].Integer(1), field["level"].Integer(1), ReadRewards(field)};
            add(field, SpecialProducts + offer.key, specialOffer, offer.key);
            _content.specialOffers.push_back(offer);
        }
    }

    void AddOffers() {
        Json bundles = Json::array();
        for (const auto& [key, price] : _itemPrices) {
            AddOffer("item_object",
                     {ItemOffers + key, Offer::Kind::Item, price.amount, price.currency, key, 1, price.level}, key);
            BundleOf(key);
        }
        for (const auto& [key, bundle] : _content.bundles) {
            bundles.push_back(bundle);
            bundles.back()["key"] = key;
        }
        _content.answers.game["reward_item_objects"] = bundles;
        for (const auto& [key, price] : _pointPrices) {
            AddOffer("upgrade_point",
                     {PointOffers + key, Offer::Kind::UpgradePoints, price.amount, price.currency, key, 1, price.level},
                     key);
        }
    }

    // Battles.

    void LoadBattle() {
        const Field file = Field::OfFile(_folder / "battle.json");
        file.AllowOnly({"maps", "events", "modes", "rating", "bots"});
        Json& game = _content.answers.game;

        std::set<int> maps;
        game["maps"] = Json::array();
        for (const Field& map : file["maps"].List()) {
            if (!maps.insert(map["id"].Integer(1)).second) map["id"].Fail("is taken by another map");
            game["maps"].push_back(
                {{"id", map["id"].Integer()}, {"name", map["name"].Text()}, {"map_id", map["name"].Text()}});
        }

        std::map<std::string, int> events;
        game["rewards"] = Json::array();
        game["game_events"] = Json::array();
        for (const Field& event : file["events"].List()) {
            const int key = event["key"].Integer(1, 49);
            if (!events.emplace(event["name"].Text(), key).second) event["name"].Fail("is there twice");
            const std::vector<Json> rewards = ReadRewards(event);
            Json keys = Json::array();
            if (!rewards.empty()) {
                keys.push_back(key);
                game["rewards"].push_back({{"key", key}, {"data", rewards}});
            }
            game["game_events"].push_back({{"key", key}, {"name", event["name"].Text()}, {"rewards", keys}});
            _content.eventRewards[key] = rewards;
        }

        game["game_types"] = Json::array();
        for (const Field& field : file["modes"].List()) {
            field.AllowOnly(
                {"type", "name", "level", "max_level", "maps", "teams", "players", "seconds", "win", "scores"});
            Mode mode{field["type"].Integer(1),
                      field["name"].Text(),
                      field["level"].Integer(1),
                      {},
                      field["teams"].Flag(),
                      field["players"].Integer(1, 20),
                      field["seconds"].Integer(30, 3600),
                      field["win"].Integer(1),
                      {}};
            for (const Field& map : field["maps"].List()) {
                if (!maps.contains(map.Integer())) map.Fail("is no map");
                mode.maps.push_back(map.Integer());
            }
            if (mode.maps.empty()) field["maps"].Fail("needs a map");
            Json scores = Json::array();
            for (const auto& [name, points] : field["scores"].Members()) {
                if (!events.contains(name)) points.Fail("is no battle event");
                mode.scores[events.at(name)] = points.Integer();
                scores.push_back({{"event_key", events.at(name)}, {"count", points.Integer()}});
            }
            // Clients show a card for each, and what is played alone has no room to lead to.
            if (mode.players > 1)
                game["game_types"].push_back({{"room_type", mode.type},
                                              {"required_level", mode.level},
                                              {"max_level", field.Integer("max_level", 50)},
                                              {"maps", mode.maps},
                                              {"player_available_events", scores},
                                              {"count_to_win", mode.countToWin}});
            _content.modes.push_back(std::move(mode));
        }

        game["mmr_table"] = Json::array();
        for (const Field& field : file["rating"].List()) {
            RatingCohort cohort{field["below"].Integer(1), {}, {}};
            for (const Field& points : field["wins"].List()) cohort.wins.push_back(points.Integer(0, 100));
            for (const Field& points : field["loses"].List()) cohort.loses.push_back(points.Integer(-100, 0));
            if (cohort.wins.empty() || cohort.loses.empty()) field.Fail("needs points for wins and loses");
            game["mmr_table"].push_back({{"less", cohort.below}, {"loses", cohort.loses}, {"wins", cohort.wins}});
            _content.rating.push_back(std::move(cohort));
        }
        for (const Field& name : file["bots"].List()) _content.botNames.push_back(name.Text());
    }

    // Progress.

    void LoadProgress() {
        const Field file = Field::OfFile(_folder / "progress.json");
        file.AllowOnly({"levels", "daily", "session", "adverts", "quests", "event", "news"});
        LoadLevels(file["levels"]);

        _content.answers.daily = Json::array();
        for (const Field& field : file["daily"].List()) {
            _content.daily.push_back(ReadReward(field).front());
            Json day = _content.daily.back();
            day["day"] = _content.daily.size();
            _content.answers.daily.push_back(day);
        }

        Json steps = Json::array();
        for (const Field& field : file["session"].List()) {
            const SessionStep step{field["minutes"].Integer(1) * 60, ReadRewards(field)};
            steps.push_back({{"reward", step.rewards}, {"duration", step.seconds}});
            _content.session.push_back(step);
        }
        _content.answers.game["session_reward"] = {{{"id", 1}, {"key", 1}, {"name", 1}, {"rewards", steps}}};

        _content.ticketsPerDay = file["adverts"]["tickets_per_day"].Integer(1);
        _content.answers.game["advertisings"] = Json::array();
        for (const Field& field : file["adverts"]["placements"].List()) {
            const Advert advert{field["key"].Integer(1), field["tickets"].Integer(0), field["views"].Integer(1),
                                ReadRewards(field)};
            _content.answers.game["advertisings"].push_back({{"key", advert.key},
                                                             {"show_type", field["place"].Integer(0, 6)},
                                                             {"reward", advert.rewards},
                                                             {"max_views", advert.views},
                                                             {"cooldown_time", advert.tickets},
                                                             {"refresh_time", SecondsPerDay}});
            _content.adverts.push_back(advert);
        }
        for (const Field& field : file["quests"].List()) LoadQuest(field);

        const Field event = file["event"];
        _content.event = {event["name"].Text(),           SecondsOfDay(event["first_day"]) / SecondsPerDay,
                          event["every_days"].Integer(1), event["lasts_days"].Integer(1),
                          event["price"].Integer(1),      ReadChances(event["wheel"])};
        for (const Field& field : file["news"].List()) {
            _content.news.push_back({field["key"].Integer(1), field["title"].Text(), field["text"].Text(),
                                     SecondsOfDay(field["date"]), field.Flag("forced", false), ReadRewards(field)});
        }
    }

    void LoadLevels(const Field& field) {
        field.AllowOnly({"count", "experience", "power", "health", "reward", "milestones"});
        const std::vector<Json> usual = ReadRewards(field);
        const std::vector<Json> milestone = ReadRewards(field["milestones"]);
        const int every = field["milestones"]["every"].Integer(1);
        _content.answers.game["levels"] = Json::array();
        for (int number = 1; number <= field["count"].Integer(1, 1000); ++number) {
            Level level;
            level.experience = static_cast<int>(std::lround(field["experience"].Integer(1) *
                                                            std::pow(number, field["power"].Number(0, 3)) / 10)) *
                               10;
            if (number > 1) {
                for (Json reward : usual) {
                    reward["value"] = reward["value"].get<int>() * number;
                    level.rewards.push_back(reward);
                }
                if (number % every == 0) level.rewards.insert(level.rewards.end(), milestone.begin(), milestone.end());
            }
            _content.answers.game["levels"].push_back({{"level", number},
                                                       {"base_hp", field["health"].Integer(1)},
                                                       {"exp_needed", level.experience},
                                                       {"reward", level.rewards}});
            _content.levels.push_back(std::move(level));
        }
    }

    void LoadQuest(const Field& field) {
        static const std::set<std::string, std::less<>> kinds = {
            "EnterGame",         "GetSessionReward",   "PlayMatch",         "WinMatch",
            "KillQuest",         "KillStreakQuest",    "DestroyMothership", "BuyBank",
            "WatchAdds",         "UpgradePlanes",      "UpgradeCannon",     "UpgradeMissile",
            "OpenStandartChest", "OpenLegendaryChest", "OpenPremiumChest",  "EnterPlayMatch"};
        Quest quest{field["key"].Integer(1), field["name"].Text(), field["days"].Integer(1), {}, {}};
        for (const Field& task : field["tasks"].List()) {
            if (!kinds.contains(task["name"].Text())) task["name"].Fail("is no task");
            quest.tasks.push_back({task["key"].Integer(1), task["name"].Text(), task["goal"].Integer(1),
                                   task["score"].Integer(0), ReadRewards(task)});
        }
        for (const Field& step : field["steps"].List()) quest.steps.push_back(ReadReward(step));
        _content.quests.push_back(std::move(quest));
    }

    void LoadGame() {
        const Field file = Field::OfFile(_folder / "game.json");
        file.AllowOnly({"server", "project", "new_player", "experiments", "free_chest", "duplicate_hard"});
        const Field server = file["server"];
        _content.oldestClient = server["oldest_client"].Text();
        _content.serverEntry = {{"name", server["name"].Text()},
                                {"event", server["holiday"].Integer(0, 3)},
                                {"version", server["version"].Text()},
                                {"is_beta", false}};
        const Field project = file["project"];
        _content.answers.project = {{"rich_country_currencies", project["rich_country_currencies"].Text()},
                                    {"simplified_rate_us", project["simplified_rate_us"].Flag()},
                                    {"default_control_flipdown", project["default_control_flipdown"].Flag()},
                                    {"ufo_respawn_interval", project["ufo_respawn_interval"].Number(1)},
                                    {"show_rate_us_after_tutorial", project["show_rate_us_after_tutorial"].Flag()}};
        for (const auto& [name, groups] : file["experiments"].Members()) {
            Experiment& experiment = _content.experiments.emplace_back(name);
            for (const Field& group : groups.List()) experiment.groups.push_back(group.Text());
            if (experiment.groups.empty()) groups.Fail("needs a group");
        }
        _content.freeChest = ChestKey(file["free_chest"]["name"]);
        _content.freeChestHours = file["free_chest"]["hours"].Integer(1);
        _content.duplicateHard = file["duplicate_hard"].Integer(1);

        const Field field = file["new_player"];
        NewPlayer& player = _content.newPlayer;
        player = {field["soft"].Integer(),
                  field["hard"].Integer(),
                  field["event_points"].Integer(),
                  field["enchantments"].Integer(),
                  field["renames"].Integer(),
                  {},
                  {},
                  ItemKey(field["aircraft"]["name"]),
                  {},
                  ItemKey(field["trap"]),
                  {}};
        player.rating = field["rating"].Integer();
        for (const auto& [name, count] : field["points"].Members()) {
            if (!_pointKeys.contains(name)) count.Fail("names no upgrade points");
            player.points[_pointKeys.at(name)] = count.Integer();
        }
        for (const Field& kit : field["kits"].List()) player.kits.push_back(ItemKey(kit));
        if (player.kits.empty()) field["kits"].Fail("needs a kit for the first aircraft");
        const Item& aircraft = _content.items.at(player.aircraft);
        for (const auto& [slot, weapon] : field["aircraft"]["slots"].Members()) {
            const int index = aircraft.SlotIndex(slot);
            if (index < 0) weapon.Fail("is no slot of the " + aircraft.name);
            const std::vector<int>& accepts = aircraft.slots[static_cast<std::size_t>(index)].accepts;
            if (std::find(accepts.begin(), accepts.end(), ItemKey(weapon)) == accepts.end())
                weapon.Fail("doesn't fit this slot");
            player.weapons[slot] = ItemKey(weapon);
        }
        for (const Field& chest : field["chests"].List()) player.chests.push_back(ChestKey(chest));
    }

    /// Keys of offers stand in ranges of their own, made from the key of what they sell.
    static constexpr int ItemOffers = 10000, ChestOffers = 20000, PointOffers = 30000, SpecialProducts = 80000;

    const std::filesystem::path _folder;
    Content _content;
    std::optional<Field> _upgrades;
    std::optional<Field> _weapons;
    std::map<std::string, int> _keys;  ///< of items by name
    std::map<std::string, int> _pointKeys;
    std::map<std::string, int> _chestKeys;
    std::map<int, Price> _itemPrices;
    std::map<int, Price> _pointPrices;
    std::map<std::string, std::vector<int>> _fits;
    std::map<int, std::vector<int>> _cosmetics;
    std::vector<int> _traps;
    std::vector<Field> _kits;
    Price _skinPrice;
};

}  // namespace

Content Content::Load(const std::filesystem::path& folder) {
    Content content = ContentLoader(folder).Load();
    CheckContentRules(content);
    return content;
}

bool ItemGroup::IsWeapon(int group) {
    return (group >= Gun && group <= 5) || (group >= 10 && group <= 18);
}

bool ItemGroup::IsCosmetic(int group) {
    return group == Skin || (group >= EngineFire && group <= Label);
}

int Item::SlotIndex(std::string_view id) const {
    for (std::size_t index = 0; index < slots.size(); ++index) {
        if (slots[index].id == id) return static_cast<int>(index);
    }
    return -1;
}

const Mode* Content::FindMode(int type) const {
    for (const Mode& mode : modes) {
        if (mode.type == type) return &mode;
    }
    return nullptr;
}

}  // namespace Corvane::Falvora::Server
