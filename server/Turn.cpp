#include "server/Turn.h"

#include "server/players/Profile.h"

namespace Corvane::Falvora::Server {

Json ActionOf(std::string_view name, Json data) {
    return {{"action", name}, {"data", std::move(data)}};
}

Json ErrorOf(VessikError code, std::string_view why) {
    return ActionOf("error", {{"status", int(code)}, {"description", why}});
}

Turn::Turn(Player draft, std::vector<std::string> services, const Content& content, Random& random, std::int64_t now)
    : player(std::move(draft)), content(content), random(random), now(now), _services(std::move(services)) {}

void Turn::Tell(std::string_view action, Json data) {
    messages.push_back(ActionOf(action, std::move(data)));
}

void Turn::TellProfile() {
    Tell("UpdateProfile", ProfileOf(player, content, _services));
}

const Json& Turn::Draw(const std::vector<Json>& chances) {
    double rest = 0;
    for (const Json& chance : chances) rest += chance["probability"].get<double>();
    rest *= random.Next();
    for (const Json& chance : chances) {
        rest -= chance["probability"].get<double>();
        if (rest < 0) return chance;
    }
    return chances.back();
}

}  // namespace Corvane::Falvora::Server
