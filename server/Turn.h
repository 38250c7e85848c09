#pragma once

#include <cstdint>
#include <random>
#include <stdexcept>
#include <string>
#include <vector>

#include "Content.h"
#include "Json.h"
#include "Player.h"

namespace Corvane::Falvora::Server {

using Random = std::mt19937;

/// The server's errors by the numbers that the client knows.
enum class ErrorCode {
    AccountUsedElsewhere = -10,
    InvalidMessage = 1,
    InvalidCommand = 2,
    Unauthorized = 3,
    InvalidToken = 4,
    InvalidEncryption = 6,
    EncryptionRequired = 7,
    CannotEquipWeapon = 12,
    CannotSaveKit = 14,
    ItemNotOwned = 15,
    CannotLoadRoom = 26,
    RoomRequiresLevel = 32,
    CannotJoinRoom = 34,
    TooManyAdverts = 41,
    AdvertNotStarted = 43,
    CannotPurchase = 100,
    SameName = 133,
    CannotOpenChest = 190,
    CannotUpgrade = 220,
    QuestReward = 250,
    NotInRoom = 1000,
    RoomNotFound = 1001,
    EventSourceAbsent = 2501,
    EventTargetAbsent = 2502,
    EventNotAvailable = 2503,
};

/// A command asks for what the player can't have. Nothing of it happens, and he is told why.
class Refusal : public std::runtime_error {
public:
    Refusal(ErrorCode code, const std::string& why) : std::runtime_error(why), code(code) {}
    const ErrorCode code;
};

Json ActionOf(std::string_view name, Json data);
Json ErrorOf(ErrorCode code, std::string_view why);

/// One command of one player: a draft of what he has, and what he will be told once it is stored.
/// When the command is refused, both are dropped.
class Turn {
public:
    Turn(Player player, std::vector<std::string> services, const Content& content, Random& random, std::int64_t now);

    Player player;
    const Content& content;
    Random& random;
    const std::int64_t now;  ///< Unix seconds

    void Tell(std::string_view action, Json data);
    /// The whole profile as it stands now; whoever changes balances or items ends with it.
    void TellProfile();

    /// Draws by the authored chances.
    const Json& Draw(const std::vector<Json>& chances);

    std::vector<Json> messages;

private:
    std::vector<std::string> _services;
};

}  // namespace Corvane::Falvora::Server
