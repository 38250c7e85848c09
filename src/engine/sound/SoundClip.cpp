#include "engine/sound/SoundClip.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <cmath>

#include "engine/base/BackgroundWork.h"
#include "engine/sound/SoundRecipe.h"

namespace Kite {

namespace {

/// Walks through a WAV file, whose numbers are little-endian.
class WavReader {
public:
    explicit WavReader(const AssetFile& file) : _file(file), _bytes(file.ReadAll()), _content(_bytes) {}

    std::shared_ptr<SoundClip> Read(std::string name) {
        if (Take(4) != "RIFF" || (Number(4), Take(4)) != "WAVE") Fail(0, "this is no WAV file");
        while (true) {
            std::size_t start = _at;
            std::string_view kind = Take(4);
            std::size_t size = Number(4);
            if (kind == "data") {
                if (_channels == 0) Fail(start, "the samples stand before their format");
                return std::make_shared<SoundClip>(std::move(name), _rate, _channels, Samples(size));
            }
            std::size_t end = _at + size + size % 2;
            if (kind == "fmt ") ReadFormat(start);
            if (end < _at || end > _content.size()) Fail(start, "the file ends in the middle of a chunk");
            _at = end;
        }
    }

private:
    void ReadFormat(std::size_t start) {
        constexpr unsigned Whole = 1, Float = 3, Extensible = 0xFFFE;
        unsigned format = Number(2);
        _channels = int(Number(2));
        _rate = int(Number(4));
        Take(6);
        _bits = int(Number(2));
        if (format == Extensible) {
            Take(8);
            format = Number(2);
        }
        _isFloat = format == Float;
        bool isKnown = _isFloat ? _bits == 32 : format == Whole && (_bits == 8 || _bits == 16 || _bits == 24);
        if (!isKnown) Fail(start, "only plain samples of 8, 16 or 24 bits, or float ones of 32, can be played");
        if (_channels < 1 || _channels > 2) Fail(start, "there must be 1 or 2 channels");
        if (_rate < 4000 || _rate > 192000) Fail(start, "the rate must lie between 4000 and 192000 a second");
    }

    std::vector<std::int16_t> Samples(std::size_t size) {
        int bytes = _bits / 8;
        std::size_t count = size / (bytes * _channels) * _channels;
        if (size > _content.size() - _at) Fail(_at, "the file ends in the middle of the sound");
        if (count == 0) Fail(_at, "there is no sound in it");
        std::vector<std::int16_t> samples(count);
        for (std::int16_t& sample : samples) {
            auto raw = std::uint32_t(Number(bytes));
            if (_isFloat) {
                float value = std::bit_cast<float>(raw);
                sample = std::int16_t(std::isfinite(value) ? std::clamp(value, -1.0f, 1.0f) * 32767 : 0);
            } else if (bytes == 1) {
                sample = std::int16_t((int(raw) - 128) * 256);
            } else {
                sample = std::int16_t(raw >> (_bits - 16));
            }
        }
        return samples;
    }

    std::string_view Take(std::size_t size) {
        if (size > _content.size() - _at) Fail(_at, "the file ends too early");
        _at += size;
        return _content.substr(_at - size, size);
    }

    std::size_t Number(int bytes) {
        std::string_view raw = Take(bytes);
        std::size_t value = 0;
        for (int i = bytes; i-- > 0;) value = value << 8 | std::uint8_t(raw[i]);
        return value;
    }

    [[noreturn]] void Fail(std::size_t at, std::string_view message) const {
        _file.Fail("byte " + std::to_string(at) + ": " + std::string(message));
    }

    const AssetFile& _file;
    std::string _bytes;
    std::string_view _content;
    std::size_t _at = 0;
    int _channels = 0, _rate = 0, _bits = 0;
    bool _isFloat = false;
};

}  // namespace

SoundClip::SoundClip(std::string name, int rate, int channels, std::vector<std::int16_t> samples)
    : _name(std::move(name)), _rate(rate), _channels(channels), _count(samples.size()) {
    std::promise<std::vector<std::int16_t>> ready;
    ready.set_value(std::move(samples));
    _samples = ready.get_future().share();
}

SoundClip::SoundClip(std::string name, int rate, int channels, std::size_t count,
                     std::function<std::vector<std::int16_t>()> make)
    : _name(std::move(name)),
      _rate(rate),
      _channels(channels),
      _count(count),
      _make(std::move(make)),
      _samples(BackgroundWork::Shared().Add(_make)) {}

void SoundClip::ReleaseSamples() const {
    if (_make) _samples = std::async(std::launch::deferred, _make).share();
}

bool SoundClip::PrepareSamples() const {
    const auto status = [this] { return _samples.wait_for(std::chrono::seconds(0)); };
    // Without a thread whoever needs them makes them himself.
    if (status() == std::future_status::deferred)
        _samples = std::async(std::launch::async | std::launch::deferred, _make).share();
    return status() != std::future_status::timeout;
}

std::shared_ptr<SoundClip> AssetKind<SoundClip>::Read(const AssetFile& file) {
    std::string name = file.file.stem().string();
    if (file.file.extension() == ".wav") return WavReader(file).Read(std::move(name));

    std::string fileName = file.path + ".xml";
    Element root = ParseXml(file.ReadAll(), fileName);
    if (root.name != "Sound") file.Fail("Expected <Sound>, not <" + root.name + ">", root.line);
    SoundRecipe recipe;
    FieldReader reader(&file.assets, fileName);
    ReadFields(TypeOf<SoundRecipe>(), &recipe, root, reader);
    if (recipe.tones.empty() && recipe.noises.empty()) file.Fail("A sound needs a <Tone> or <Noise>", root.line);
    return recipe.Render(std::move(name));
}

}  // namespace Kite
