#include <optional>

#include "data/profile/PlayerProfile.h"
#include "engine/ui/Text.h"
#include "game/dev/Journey.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora {

namespace {

/// Asks the server what the player has, past the profile that the game keeps.
class BalanceInquiry : public Tracked {
public:
    explicit BalanceInquiry(VessikAccess& server) : _server(server) {
        server.OnResponse.Subscribe(this, &BalanceInquiry::Hear);
    }

    /// The latest, if any has come. Asks anew now and then.
    const std::optional<Json>& Answer() {
        if (const double now = SystemClock().Seconds(); now >= _nextQuestion) {
            _nextQuestion = now + Pause;
            _server.Send(VessikRequest::Command(Command));
        }
        return _answer;
    }

private:
    static constexpr const char* Command = "TestBalances";
    static constexpr double Pause = 0.5;  // seconds; the server hangs up on those who ask too often

    void Hear(const std::string& action, const Json& data) {
        if (action == Command) _answer = data;
    }

    VessikAccess& _server;
    std::optional<Json> _answer;
    double _nextQuestion = 0;
};

}  // namespace

Routine Journey::SendCommand(Line line) {
    _game.world.rootContext->Resolve<VessikAccess>().Send(VessikRequest::Command(line.Word(1)));
    co_await NextFrame();
}

Routine Journey::CheckWealth(Line line) {
    const auto wealth = [this] {
        const auto& profile = _game.world.rootContext->Resolve<PlayerProfile>();
        return Wealth{profile.Soft(), {profile.Level(), profile.Experience()}};
    };
    if (line.Word(1) == "note") {
        _wealth = wealth();
        co_return;
    }
    if (line.Word(1) != "grown") {
        co_await Await(Patience, [&] {
            const int more = wealth().money - _wealth.money;
            return more == int(line.Number(1, 0)) ? "" : "He has " + std::to_string(more) + " more";
        });
        co_return;
    }
    co_await Await(Patience, [this, wealth] {
        if (wealth().money <= _wealth.money) return "He has no more money than before";
        return wealth().levelAndExperience <= _wealth.levelAndExperience ? "He has no more experience than before" : "";
    });
}

Routine Journey::AwaitBalances(Line line) {
    BalanceInquiry inquiry(_game.world.rootContext->Resolve<VessikAccess>());
    co_await Await(line.Number(1, Patience), [&] {
        const std::optional<Json>& balances = inquiry.Answer();
        return balances ? WhyNotShown(*balances) : "The server doesn't tell its balances";
    });
}

std::string Journey::WhyNotShown(const Json& balances) const {
    static constexpr std::pair<const char*, const char*> Counters[] = {
        {"Balances/Soft", "soft"}, {"Balances/Hard", "hard"}, {"Purse/Points", "event"}, {"ShopPoints", "event"}};
    bool isAnySeen = false;
    for (const auto& [name, currency] : Counters) {
        if (!WhyUnseen(name).empty()) continue;
        isAnySeen = true;
        std::string shown = Find(name)->GetBelow<Text>()->GetText();
        std::erase(shown, ' ');
        const std::string booked = std::to_string(balances[currency].Int());
        if (shown != booked) return std::string(name) + " says " + shown + ", the server " + booked;
    }
    return isAnySeen ? "" : "No balance is on the screen";
}

}  // namespace Corvane::Falvora
