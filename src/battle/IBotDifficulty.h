#pragma once

namespace Corvane::Falvora {
inline namespace Battle {

/// Knows how good the computer pilots are.
class IBotDifficulty {
public:
    virtual ~IBotDifficulty() = default;
    /// 0 is easy, 1 is hard; a little beyond happens, too.
    virtual float CalculateDifficultyOfBot(int userId) = 0;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
