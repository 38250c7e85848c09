#pragma once

#include "core/Namespaces.h"
#include "engine/input/Input.h"

namespace Corvane::Falvora {

/// Where and how fast a developer taps to reach the cheats.
class CheatSettings {
public:
    static constexpr const char* RESOURCES_PATH = "CheatSettings";
    static void Describe(Type<CheatSettings>& type) {
        using Self = CheatSettings;
        type.Fields<&Self::_cheatsEnabled, &Self::_cheatButtonArea, &Self::_requiredClickCount, &Self::_timeLimit>();
    }

    bool CheatsEnabled() const { return _cheatsEnabled; }
    int RequiredClickCount() const { return _requiredClickCount; }
    float TimeLimit() const { return _timeLimit; }
    /// The upper right corner of the screen.
    bool IsInCheatsArea(float x, float y) const {
        const Vector2 corner = Input::Current().ScreenSize() - _cheatButtonArea;
        return x > corner.x && y > corner.y;
    }

private:
    bool _cheatsEnabled = false;
    Vector2 _cheatButtonArea{0};  // pixels
    int _requiredClickCount = 0;
    float _timeLimit = 0;  // seconds
};

}  // namespace Corvane::Falvora
