#pragma once

#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Assets.h"

namespace Kite {

/// A sound in memory, ready to be played. As an asset it is a recording in a WAV
/// file, or a recipe from which it is made (see `SoundRecipe`).
class SoundClip {
public:
    /// Samples of one instant stand together, left before right.
    SoundClip(std::string name, int rate, int channels, std::vector<std::int16_t> samples);
    /// They are made in the background where there are speakers, or else when they are first asked for.
    SoundClip(std::string name, int rate, int channels, std::size_t count,
              std::function<std::vector<std::int16_t>()> make);

    const std::string& Name() const { return _name; }  // the file's, without folders and extension
    int Rate() const { return _rate; }
    int Channels() const { return _channels; }
    const std::vector<std::int16_t>& Samples() const { return _samples.get(); }
    /// Once the sound card has its own copy. Those that can be made again leave the memory.
    void ReleaseSamples() const;
    /// Whether nobody has to wait for them. Those that have left the memory are made again meanwhile.
    bool PrepareSamples() const;
    float Seconds() const { return float(_count / std::size_t(_channels)) / float(_rate); }

private:
    std::string _name;
    int _rate, _channels;
    std::size_t _count;  // of samples
    std::function<std::vector<std::int16_t>()> _make;
    mutable std::shared_future<std::vector<std::int16_t>> _samples;
};

template <>
struct AssetKind<SoundClip> {
    static constexpr std::string_view Extensions = ".wav .xml";
    static std::shared_ptr<SoundClip> Read(const AssetFile& file);
};

}  // namespace Kite
