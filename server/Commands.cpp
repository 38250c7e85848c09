#include "server/Commands.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/NicknameValidator.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "server/players/Board.h"
#include "server/players/Hangar.h"
#include "server/players/Profile.h"
#include "server/players/Quests.h"
#include "server/players/Rewards.h"
#include "server/players/Shop.h"

namespace Corvane::Falvora::Server {

using namespace Kite;

namespace {

[[noreturn]] void RefuseParameter(const char* name) {
    throw Refusal(VessikError::InvalidMessageFormat, std::string("Parameter ") + name + " is missing or wrong");
}

bool IsInteger(const Json& value) {
    if (!value.is_number_integer()) return false;
    const auto number = value.get<std::int64_t>();
    return number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max();
}

/// Nobody sees it, or it changes how the characters around it are read.
bool IsInvisible(char32_t character) {
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0x00, 0x1F},     {0x7F, 0xA0},       {0xAD, 0xAD},      {0x34F, 0x34F},   {0x61C, 0x61C},   {0x115F, 0x1160},
        {0x1680, 0x1680}, {0x17B4, 0x17B5},   {0x180B, 0x180F},  {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F},
        {0x2800, 0x2800}, {0x3000, 0x3000},   {0x3164, 0x3164},  {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0},
        {0xFFF0, 0xFFFD}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(
        ranges, [character](const auto& range) { return character >= range.first && character <= range.second; });
}

void ChangeName(Turn& turn, const std::string& name) {
    const bool hasLength = NicknameValidator().ValidateNickname(name) == NicknameValidator::ValidationResult::Valid;
    const bool isPlain = std::ranges::none_of(ToCodePoints(name), IsInvisible);
    const bool hasMarks = name.find_first_of("<>") != std::string::npos;  // they would format others' screens
    const bool hasBlankEnds = TrimBlanks(name) != name;
    // The client reads the text "null" as no text at all.
    if (!hasLength || !isPlain || hasMarks || hasBlankEnds || name == "null")
        throw Refusal(VessikError::NameDidNotChanged, "This can't be a name");
    if (name == turn.player.name) throw Refusal(VessikError::SameNameProvided, "This is your name already");
    if (turn.player.renames <= 0) throw Refusal(VessikError::CannotPurchase, "No name change left");
    --turn.player.renames;
    turn.player.name = name;
    turn.Tell("UpdateUsername", {{"username", name}, {"username_set", turn.player.renames}});
}

/// What a quarter of an hour of good battles would bring, the next level included.
void SkipAnEvening(Turn& turn) {
    constexpr int seconds = 900, battles = 3, kills = 10, deaths = 4;
    Player& player = turn.player;
    player.sessionSeconds += seconds;
    player.battleSeconds += seconds;
    player.battleEvents[BattleEvent::Kill] += kills;
    player.battleEvents[BattleEvent::Death] += deaths;
    player.battleEvents[BattleEvent::StandartTeamDeathMatchWin] += battles;
    AdvanceQuests(turn, "PlayMatch", battles);
    Grant(turn, Json{{"reward_type", RewardType::Experience},
                     {"value", turn.content.LevelOf(player.level).experience - player.experience},
                     {"count", 1}});
    SessionReward::Tell(turn);
    turn.TellProfile();
}

void ChangeNameColor(Turn& turn, const std::string& color) {
    const bool isColor =
        color.size() == 7 && color[0] == '#' && color.find_first_not_of("0123456789ABCDEF", 1) == std::string::npos;
    if (!isColor) throw Refusal(VessikError::InvalidMessageFormat, "This is no colour");
    if (turn.player.recolors <= 0) throw Refusal(VessikError::NameDidNotChanged, "No colour change left");
    --turn.player.recolors;
    turn.player.nameColor = color;
    turn.Tell("UpdateUsernameColor", {{"color", color}, {"username_color_set", turn.player.recolors}});
}

void TellTime(Turn& turn) {
    turn.Tell("ServerTime", {{"time", turn.now}});
}

std::size_t CountBelongings(const Player& player) {
    return player.items.size() + player.chests.size();
}

/// The profile travels as one message; whoever outgrew it could never sign in again. Gifts have the rest of the room.
void CheckRoomInHangar(const Turn& turn) {
    constexpr std::size_t longestProfile = Services::Vessik::MessageBuffer::MAX_MESSAGE_SIZE * 3 / 4;
    if (ProfileOf(turn.player, turn.content, {}).dump().size() > longestProfile)
        throw Refusal(VessikError::CannotPurchase, "Your hangar is full");
}

}  // namespace

int Parameters::Integer(const char* name) const {
    if (!_values.contains(name) || !IsInteger(_values[name])) RefuseParameter(name);
    return _values[name].get<int>();
}

int Parameters::Integer(const char* name, int otherwise) const {
    return _values.contains(name) ? Integer(name) : otherwise;
}

bool Parameters::Flag(const char* name) const {
    if (!_values.contains(name) || !_values[name].is_boolean()) RefuseParameter(name);
    return _values[name].get<bool>();
}

std::string Parameters::Text(const char* name) const {
    if (!_values.contains(name) || !_values[name].is_string()) RefuseParameter(name);
    return _values[name].get<std::string>();
}

std::vector<int> Parameters::Integers(const char* name) const {
    if (!_values.contains(name) || !_values[name].is_array()) RefuseParameter(name);
    if (!std::all_of(_values[name].begin(), _values[name].end(), IsInteger)) RefuseParameter(name);
    return _values[name].get<std::vector<int>>();
}

Commands::Commands(Players& players, Rooms& rooms, CommandChannel& channel)
    : _players(players), _rooms(rooms), _channel(channel) {
    AddTurnCommands();
    AddRoomCommands();
}

void Commands::AddTurnCommands() {
    const auto add = [this](const char* name, TurnCommand command) { _turnCommands.emplace(name, std::move(command)); };

    add("User", [](Turn& turn, const Parameters&) {
        // A device on which a day ends, or seems to since its clock has been changed, asks what the next one brings.
        // New players hear of rewards only when they come back.
        if (turn.player.dailyDay < 0) DailyReward::Begin(turn);
        TellTime(turn);
        turn.TellProfile();
        DailyReward::Tell(turn);
        SessionReward::Tell(turn);
    });
    // Lessons are behind him for good, and so are their offers.
    const auto advance = [](int& step, const Parameters& with) { step = std::max(step, with.Integer("step")); };
    add("Tutorial", [=](Turn& turn, const Parameters& with) { advance(turn.player.tutorialStep, with); });
    add("ProgressMarker", [=](Turn& turn, const Parameters& with) { advance(turn.player.progressMarker, with); });
    add("UserUsername", [this](Turn& turn, const Parameters& with) {
        const std::string name = with.Text("username");
        if (_players.IsNameOfAnother(turn.player.id, name))
            throw Refusal(VessikError::NameDidNotChanged, "This name is taken");
        ChangeName(turn, name);
    });
    add("UserSetUsernameColor", [](Turn& turn, const Parameters& with) { ChangeNameColor(turn, with.Text("color")); });
    add("UserEmails", [](Turn&, const Parameters&) {});  // nobody writes letters here

    // For the game's money. What he has earned, or paid for at the store, is his in any case.
    const auto addSale = [=](const char* name, TurnCommand sell) {
        add(name, [sell = std::move(sell)](Turn& turn, const Parameters& with) {
            const std::size_t belongings = CountBelongings(turn.player);
            sell(turn, with);
            if (CountBelongings(turn.player) > belongings) CheckRoomInHangar(turn);
        });
    };
    addSale("ShopBuy",
            [](Turn& turn, const Parameters& with) { Shop::Buy(turn, with.Integer("key"), with.Integer("meta", 0)); });
    add("InappReceipt", [this](Turn& turn, const Parameters& with) {
        const std::string receipt = with.Text("receipt");
        Shop::Redeem(turn, receipt, with.Text("product"), _players.HasRedeemed(turn.player.id, receipt));
    });
    add("PersonalOffers", [](Turn& turn, const Parameters&) { Shop::TellPersonalOffers(turn); });
    add("UserOpenChest",
        [](Turn& turn, const Parameters& with) { Chests::Open(turn, with.Integer("idx"), with.Integer("type")); });
    add("UserOpenFreeChest", [](Turn& turn, const Parameters& with) { Chests::OpenFree(turn, with.Integer("type")); });
    add("RouletteItems", [](Turn& turn, const Parameters&) { Roulette::TellItems(turn); });
    addSale("RouletteRoll", [](Turn& turn, const Parameters&) { Roulette::Roll(turn); });

    add("UserItemSlotSet", [](Turn& turn, const Parameters& with) {
        Hangar::SetSlot(turn, with.Integer("item_id"), with.Integer("slot_idx"), with.Integer("item_set_id"));
    });
    add("UserItemLock", [](Turn& turn, const Parameters& with) {
        Hangar::Lock(turn, with.Integer("lock_item_id"), with.Integer("item_id"));
    });
    add("UserItemSetEquipped",
        [](Turn& turn, const Parameters& with) { Hangar::SetEquipped(turn, with.Integer("id"), with.Flag("status")); });
    add("Upgrade", [](Turn& turn, const Parameters& with) {
        Hangar::Upgrade(turn, with.Integer("upgrade_point_key"), with.Integer("id"), with.Integer("stat"));
    });
    add("Enchant",
        [](Turn& turn, const Parameters& with) { Hangar::Enchant(turn, with.Integer("id"), with.Integer("stat")); });

    add("QuestsGet", [](Turn& turn, const Parameters&) { Quests::Tell(turn); });
    add("QuestsTaskReward",
        [](Turn& turn, const Parameters& with) { Quests::ClaimTask(turn, with.Integer("task_key")); });
    add("QuestsReward", [](Turn& turn, const Parameters& with) {
        Quests::ClaimStep(turn, with.Integer("quest_key"), with.Integer("reward_idx"));
    });
    add("SessionReward", [](Turn& turn, const Parameters& with) { SessionReward::Claim(turn, with.Integer("idx")); });
    add("DailyReward", [](Turn& turn, const Parameters&) {
        DailyReward::Collect(turn);
        turn.TellProfile();
    });
    add("LevelReward", [](Turn& turn, const Parameters&) {
        LevelReward::Collect(turn);
        turn.TellProfile();
    });

    add("AdWatch", [](Turn& turn, const Parameters& with) { Adverts::Start(turn, with.Integer("key")); });
    add("AdFinishWatch", [](Turn& turn, const Parameters& with) {
        Adverts::Finish(turn, with.Integer("key"), with.Integer("reward_type"), with.Integer("value"));
    });
    add("NewsPage", [](Turn& turn, const Parameters& with) {
        News::TellPage(turn, with.Integer("per_page"), with.Integer("page"));
    });
    add("NewsGetAndMarkAsRead", [](Turn& turn, const Parameters& with) { News::Read(turn, with.Integer("news_key")); });
    add("NewsMarkAsRead", [](Turn& turn, const Parameters& with) { News::MarkAsRead(turn, with.Integer("news_key")); });
    add("NewsReward", [](Turn& turn, const Parameters& with) { News::TakeReward(turn, with.Integer("news_key")); });
    add("NewsRemove", [](Turn& turn, const Parameters& with) { News::Remove(turn, {with.Integer("news_key")}); });
    add("NewsBulkRemove", [](Turn& turn, const Parameters& with) { News::Remove(turn, with.Integers("news_keys")); });
}

void Commands::AddRoomCommands() {
    const auto add = [this](const char* name, RoomCommand command) { _roomCommands.emplace(name, std::move(command)); };

    add("RoomSearch", [this](int player, const Parameters& with) {
        _rooms.Search(player, VessikRoomType(with.Integer("room_type")));
    });
    add("RoomCancelSearch", [this](int player, const Parameters&) { _rooms.CancelSearch(player); });
    add("RoomCreate", [this](int player, const Parameters& with) {
        _rooms.Create(player, {VessikRoomType(with.Integer("room_type")), with.Integer("map_id"),
                               with.Integer("seconds_count"), with.Integer("max_users_count")});
    });
    add("RoomJoinCustom", [this](int player, const Parameters& with) { _rooms.Join(player, with.Integer("room_id")); });
    add("RoomLoaded", [this](int player, const Parameters& with) { _rooms.Load(player, with.Integer("taurel_id")); });
    add("RoomEvent", [this](int player, const Parameters& with) {
        _rooms.TakeEvent(player, with.Integer("user_id"), with.Integer("target_id"),
                         BattleEvent(with.Integer("event_key")));
    });
    add("RoomQuit", [this](int player, const Parameters&) { _rooms.Leave(player); });
}

void Commands::AddTestCommands() {
    _turnCommands.emplace("TestProgress", [](Turn& turn, const Parameters&) { SkipAnEvening(turn); });
    _turnCommands.emplace("TestBalances", [](Turn& turn, const Parameters&) {
        const Player& player = turn.player;
        turn.Tell("TestBalances", {{"soft", player.soft}, {"hard", player.hard}, {"event", player.eventPoints}});
    });
    _turnCommands.emplace("TestNextDay", [](Turn& turn, const Parameters&) { --turn.player.today; });
    _roomCommands.emplace("TestMatch", [this](int, const Parameters&) { _rooms.MatchEarly(); });
    _roomCommands.emplace("TestFinish", [this](int player, const Parameters&) { _rooms.FinishEarly(player); });
    _roomCommands.emplace("TestTeleport", [this](int player, const Parameters& with) {
        _rooms.Teleport(player, with.Integer("entity_id"), with.Integer("milliseconds"));
    });
}

void Commands::OnSignedIn(int player) {
    Try(player, "Auth", [&] {
        _channel.Tell(player, _players.Act(player, [](Turn& turn) {
            if (turn.player.battles > 0) turn.player.isNew = false;
            SessionReward::Start(turn);
            DailyReward::Begin(turn);
            AdvanceQuests(turn, "EnterGame");
            // The client understands what else has happened only once it knows the player.
            const std::vector<Json> news = std::exchange(turn.messages, {});
            TellTime(turn);
            turn.TellProfile();
            LevelReward::Tell(turn);
            DailyReward::Tell(turn);
            SessionReward::Tell(turn);
            Adverts::Tell(turn);
            News::TellStatus(turn);
            News::TellForced(turn);
            Roulette::TellPeriod(turn);
            turn.messages.insert(turn.messages.end(), news.begin(), news.end());
            turn.player.lastVisit = turn.now;
        }));
    });
}

void Commands::OnCommand(int player, const std::string& command, const Json& parameters) {
    const Parameters with(parameters);
    Try(player, command, [&] {
        if (const auto turn = _turnCommands.find(command); turn != _turnCommands.end()) {
            _channel.Tell(player, _players.Act(player, [&](Turn& draft) { turn->second(draft, with); }));
        } else if (const auto room = _roomCommands.find(command); room != _roomCommands.end()) {
            room->second(player, with);
        } else {
            throw Refusal(VessikError::InvalidCommand, "There is no such command");
        }
    });
}

void Commands::OnGone(int player) {
    Try(player, "", [&] {
        _rooms.Leave(player);
        _players.Act(player, [](Turn& turn) { turn.player.sessionCountedAt = 0; });
        _players.Forget(player);
    });
}

void Commands::Try(int player, const std::string& command, const std::function<void()>& action) {
    try {
        action();
    } catch (const Refusal& refusal) {
        _channel.Tell(player, ErrorOf(refusal.code, refusal.what()));
    } catch (const std::exception& error) {
        Log::Error("Command " + command + " failed: " + error.what());
        _channel.Tell(player, ErrorOf(VessikError::Unknown, "The server has failed"));
    }
}

}  // namespace Corvane::Falvora::Server
