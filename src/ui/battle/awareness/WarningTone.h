#pragma once

#include "core/Namespaces.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::UI {

/// Keeps a looping source at that clip; none silences it.
inline void HoldTone(AudioSource& source, const std::shared_ptr<const SoundClip>& clip) {
    if (clip == source.clip && (!clip || source.IsPlaying())) return;
    source.Stop();
    source.clip = clip;
    if (clip) source.Play();
}

}  // namespace Corvane::Falvora::UI
