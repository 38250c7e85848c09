#include "data/profile/PlayerProfile.h"
#include "game/dev/Journey.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora {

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
    co_await Await(Patience, [this, wealth] {
        if (wealth().money <= _wealth.money) return "He has no more money than before";
        return wealth().levelAndExperience <= _wealth.levelAndExperience ? "He has no more experience than before" : "";
    });
}

}  // namespace Corvane::Falvora
