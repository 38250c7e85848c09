#include "server/Options.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "data/StaticGameConfig.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Server {

const char* Options::Usage() {
    return R"(game-server [OPTIONS]
  --content FOLDER       what is authored: aircraft, prices, battles (server/data)
  --data FOLDER          where players and keys are kept (~/.local/share/falvora-server)
  --gateway-port PORT    HTTPS (8443); 0 takes any free port, here and below
  --command-port PORT    commands (8444)
  --relay-port PORT      battles, UDP (9090)
  --search-seconds N     how long players wait for others before computer pilots come (3)
  --battle-seconds N     how long every battle lasts at most
  --relay-delay MS       battles arrive so much later, each way
  --relay-jitter MS      and by up to so much more
  --relay-loss PERCENT   of all datagrams never arrive
  --relay-swaps PERCENT  are overtaken by later ones
  --seed N               makes everything drawn by chance repeatable
  --hour N               its clock starts at this hour of today, in UTC; offers and quests change at 0
  --holiday NAME         None, Helloween, NewYear (with a UFO) or LunarNewYear
  --tutorial off         new players are past the tutorial
  --last-lesson ID:STEP  or just past that sequence of it
  --greetings off        greets nobody who signs in: no urgent news, and the daily reward comes without a word; from
                         level 5 on, when special offers would open by themselves, there are none at all
  --start-level N        new players begin at this level
  --start-money N        and with so much of each currency
  --test-commands on     also takes "TestTeleport" (entity_id, milliseconds): an entity jumps for everybody,
                         "TestMatch": the search ends now, "TestFinish": the battle does,
                         "TestBalances": tells what the player has of each currency,
                         "TestNextDay": the next daily reward is due, and
                         "TestProgress": the player has fought for a while, up to his next level
)";
}

Options Options::FromArguments(int count, char** arguments) {
    Options options;
    std::map<std::string_view, std::function<void(const std::string&)>> known;
    const auto addNumber = [&known]<class Value>(const char* name, Value lowest, Value highest,
                                                 std::function<void(Value)> set) {
        known[name] = [=](const std::string& text) {
            const std::optional<Value> value = Kite::ParseNumber<Value>(text);
            if (!value || *value < lowest || *value > highest)
                throw std::invalid_argument(std::string(name) + " can't be " + text);
            set(*value);
        };
    };
    const auto addSwitch = [&known](const char* name, bool& isOn) {
        known[name] = [name, &isOn](const std::string& text) {
            if (text != "on" && text != "off")
                throw std::invalid_argument(std::string(name) + " takes on or off, not " + text);
            isOn = text == "on";
        };
    };
    known["--content"] = [&](const std::string& text) { options.content = text; };
    known["--data"] = [&](const std::string& text) { options.data = text; };
    addNumber.operator()<int>("--gateway-port", 0, 65535, [&](int port) { options.gatewayPort = port; });
    addNumber.operator()<int>("--command-port", 0, 65535, [&](int port) { options.commandPort = port; });
    addNumber.operator()<int>("--relay-port", 0, 65535, [&](int port) { options.relayPort = port; });
    addNumber.operator()<double>("--search-seconds", 0, 600, [&](double seconds) { options.searchSeconds = seconds; });
    addNumber.operator()<int>("--battle-seconds", 1, 3600, [&](int seconds) { options.battleSeconds = seconds; });
    addNumber.operator()<int>("--relay-delay", 0, 5000, [&](int delay) { options.faults.delay = delay; });
    addNumber.operator()<int>("--relay-jitter", 0, 5000, [&](int jitter) { options.faults.jitter = jitter; });
    addNumber.operator()<double>("--relay-loss", 0, 100, [&](double percent) { options.faults.loss = percent / 100; });
    addNumber.operator()<double>("--relay-swaps", 0, 100,
                                 [&](double percent) { options.faults.swaps = percent / 100; });
    addNumber.operator()<int>("--seed", 0, 2147483647, [&](int seed) { options.seed = static_cast<unsigned>(seed); });
    addNumber.operator()<int>("--hour", 0, 23, [&](int hour) { options.clock = Clock::AtHour(hour); });
    known["--holiday"] = [&](const std::string& text) {
        const auto holiday = Kite::EnumFromText<Holidays>(text);
        if (!holiday) throw std::invalid_argument("There is no holiday " + text);
        options.holiday = int(*holiday);
    };
    addSwitch("--greetings", options.greets);
    known["--last-lesson"] = [&](const std::string& text) {
        const std::size_t colon = text.find(':');
        const auto id = Kite::ParseNumber<int>(text.substr(0, colon));
        const auto step = Kite::ParseNumber<int>(text.substr(colon + 1));
        if (colon == text.npos || !id || !step) throw std::invalid_argument("--last-lesson can't be " + text);
        options.lastLesson = {*id, *step};
    };
    addSwitch("--tutorial", options.hasTutorial);
    addNumber.operator()<int>("--start-level", 1, 1000, [&](int level) { options.startLevel = level; });
    addNumber.operator()<int>("--start-money", 0, 100'000'000, [&](int money) { options.startMoney = money; });
    addSwitch("--test-commands", options.testCommands);

    for (int index = 1; index < count; index += 2) {
        const auto option = known.find(arguments[index]);
        if (option == known.end()) throw std::invalid_argument(std::string("There is no option ") + arguments[index]);
        if (index + 1 == count) throw std::invalid_argument(std::string(arguments[index]) + " needs a value");
        option->second(arguments[index + 1]);
    }
    return options;
}

}  // namespace Corvane::Falvora::Server
