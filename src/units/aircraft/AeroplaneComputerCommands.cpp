#include "units/aircraft/AeroplaneComputerCommands.h"

#include "engine/base/Random.h"
#include "engine/sound/SoundClip.h"

namespace Corvane::Falvora::Units {

const char* ComputerCommandsMethords::AsLocalizeString(ComputerCommandType command) {
    constexpr const char* Terms[] = {"AircraftHUDPullUp",        "AircraftHUDCaution",      "AircraftHUDMissile",
                                     "AircraftHUDChassis",       "AircraftHUDHit",          "AircraftHUDRestore",
                                     "AircraftHUDCriticalAngle", "AircraftHUDStallWarning", "AircraftHUDFuelZero",
                                     "AircraftHUDLowSpeed"};
    const auto index = std::size_t(command);
    return index < std::size(Terms) ? Terms[index] : "";
}

void ComputerCommand::Describe(Type<ComputerCommand>& type) {
    type.Fields<&ComputerCommand::_command, &ComputerCommand::_voices, &ComputerCommand::_voiceChance>();
}

std::shared_ptr<SoundClip> ComputerCommand::GetRandomVoice() const {
    return _voices.empty() ? nullptr : Random::Shared().Element(_voices);
}

void AeroplaneComputerCommands::Describe(Type<AeroplaneComputerCommands>& type) {
    type.Fields<&AeroplaneComputerCommands::Commands>();
}

std::vector<ComputerCommand> AeroplaneComputerCommands::SilentCommands() {
    std::vector<ComputerCommand> commands;
    for (int command = 0; command <= int(ComputerCommandType::RETURNTOBATTLE); command++)
        commands.emplace_back(ComputerCommandType(command));
    return commands;
}

const ComputerCommand* AeroplaneComputerCommands::Find(ComputerCommandType command) const {
    for (const ComputerCommand& entry : Commands)
        if (entry.Command() == command) return &entry;
    return nullptr;
}

}  // namespace Corvane::Falvora::Units
