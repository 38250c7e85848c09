#pragma once

#include "engine/sound/AudioSource.h"
#include "ui/menu/rewards/RouletteItem.h"

namespace Corvane::Falvora::UI {

/// Runs a light round the wheel's slots, slows it down, and stops it on the one that it is told meanwhile.
class RouletteController : public Component {
public:
    static void Describe(Type<RouletteController>& type);

    /// From the slot `index` on. The spin also ends, with an error in the log, if no slot is named in time.
    void StartRoulette(int index, Callback<> onSpinStart, Callback<> onSpinEnd);
    void SetupWinningItem(int index) { _winItemIndex = index; }
    /// At once, and nobody is told.
    void Abort();
    void ClearItems();

private:
    static constexpr int None = -1;

    Routine Spin(Callback<> onSpinEnd);
    void Advance();
    RouletteItem& Current() const { return *_rouletteItems.at(std::size_t(_currentIndex)); }

    std::vector<Ref<RouletteItem>> _rouletteItems;
    float _blinkTime = 1;      // of a step, at first
    float _spinningTime = 10;  // before it may stop
    float _slowDownTime = 1;   // the end of that time, in which the steps grow longer
    Ref<AudioSource> _audio;
    std::shared_ptr<SoundClip> _stepSound, _winSound;

    RoutineHandle _rouletteSpinner;
    int _winItemIndex = None;
    int _currentIndex = 0;
};

}  // namespace Corvane::Falvora::UI
