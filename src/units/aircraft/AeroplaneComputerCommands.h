#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// What the cockpit can tell the pilot.
enum class ComputerCommandType {
    PULL_UP = 0,
    CAUTION,
    MISSILE,
    CHASSIS,
    HIT,
    RESTORE,
    CRITICALANGLE,
    STALLWARNING,
    FUELZERO,
    LOWSPEED,
    RETURNTOBATTLE
};

namespace ComputerCommandsMethords {
/// The term of its text; empty where there is none.
const char* AsLocalizeString(ComputerCommandType command);
}  // namespace ComputerCommandsMethords

/// How one command sounds.
class ComputerCommand {
public:
    ComputerCommand() = default;
    explicit ComputerCommand(ComputerCommandType command) : _command(command) {}

    ComputerCommandType Command() const { return _command; }
    float VoiceChance() const { return _voiceChance; }
    /// Any of them; none if there are none.
    std::shared_ptr<SoundClip> GetRandomVoice() const;

    static void Describe(Type<ComputerCommand>& type);

private:
    ComputerCommandType _command = ComputerCommandType::PULL_UP;
    std::vector<std::shared_ptr<SoundClip>> _voices;
    float _voiceChance = 1;  // 0 to 1, how often it is heard at all
};

/// The voice of a cockpit: an asset that the visual models of aircraft name.
class AeroplaneComputerCommands {
public:
    /// Each command has an entry: without a file's they are silent.
    std::vector<ComputerCommand> Commands = SilentCommands();

    /// None if there is no entry.
    const ComputerCommand* Find(ComputerCommandType command) const;

    static void Describe(Type<AeroplaneComputerCommands>& type);

private:
    static std::vector<ComputerCommand> SilentCommands();
};

}  // namespace Corvane::Falvora::Units
