#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Services {

/// The commands that cost the player something and whose outcome the game server hasn't told yet, in the order in
/// which it will. The command channel keeps this book, one for each world, so that he neither waits for ever nor pays
/// twice out of impatience.
class OpenPurchases {
public:
    /// Of every command as it goes over the wire. False if it must stay here: the same has been waiting for a while.
    bool Admit(const std::string& command);
    void TakeAnswer(std::string_view action);
    /// The server doesn't say what it refuses: the oldest.
    void TakeRefusal();
    /// The connection is gone, and their answers with it.
    void Abandon();

    bool IsOverdue() const;
    /// True once after some were abandoned: only the profile can tell whether he has paid.
    bool TakeDoubt();

    /// In seconds of the wall's clock, since the server doesn't hurry when the game does.
    double timeLimit = 10;

private:
    struct Purchase {
        std::string command;
        std::string_view answer;
        float gameTime;
        double wallTime;
    };

    std::vector<Purchase> _purchases;
    bool _isInDoubt = false;
};

}  // namespace Corvane::Falvora::Services
