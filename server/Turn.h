#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "net/VessikError.h"
#include "server/content/Content.h"
#include "server/players/Player.h"
#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

using Kite::Random;

using Services::VessikError;

/// A command asks for what the player can't have. Nothing of it happens, and he is told why.
class Refusal : public std::runtime_error {
public:
    Refusal(VessikError code, const std::string& why) : std::runtime_error(why), code(code) {}
    const VessikError code;
};

Json ActionOf(std::string_view name, Json data);
Json ErrorOf(VessikError code, std::string_view why);

/// One command of one player: a draft of what he has, and what he will be told once it is stored.
/// When the command is refused, both are dropped.
class Turn {
public:
    Turn(Player player, std::vector<std::string> services, const Content& content, Random& random, std::int64_t now);

    Player player;
    const Content& content;
    Random& random;
    const std::int64_t now;  // Unix seconds

    void Tell(std::string_view action, Json data);
    /// The whole profile as it stands now; whoever changes balances or items ends with it.
    void TellProfile();

    /// Draws by the authored chances, also among a part of them.
    const Json& Draw(const std::vector<Json>& chances);

    std::vector<Json> messages;

private:
    std::vector<std::string> _services;
};

}  // namespace Corvane::Falvora::Server
