/*
 * Finds out how long an Ogg Vorbis or wave file lasts, and decodes it into 16-bit stereo at
 * kSoundRate. The first bytes choose the format. DecodeWave hands over all samples at once and
 * DecodeOgg block by block, both to a Recorder, which converts them through an SDL audio stream
 * and collects them until Take.
 */
#include "engine/audio/SoundFile.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "engine/assets/Assets.h"
#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr std::size_t kLargestPage = 65307;  // of an Ogg stream

// A little-endian number at a place of a file; a place behind its end is an error.
template <class T>
T NumberAt(std::string_view file, std::size_t at) {
    // The subtraction comes after the first test, so it can't wrap round.
    if (at > file.size() || file.size() - at < sizeof(T)) throw Exception("the sound file ends too early");
    T value;
    std::memcpy(&value, file.data() + at, sizeof(T));
    return value;
}

// The samples of a wave file, as far as they are there.
struct Wave {
    std::size_t at, size;
    std::uint32_t bytesPerSecond;
};

// Walks through the chunks behind the 12 bytes of the RIFF header, each a name of 4 bytes, a size
// of 4 and the content. Without a data chunk the loop ends by NumberAt throwing, once the place is
// behind the end of the file.
Wave FindSamples(std::string_view file) {
    std::uint32_t bytesPerSecond = 0;
    for (std::size_t at = 12;;) {
        const auto name = file.substr(std::min(at, file.size()), 4);
        const auto size = NumberAt<std::uint32_t>(file, at + 4);
        at += 8;
        // The place is now that of the content, where format, channels and sample rate take the
        // first 8 bytes.
        if (name == "fmt ") bytesPerSecond = NumberAt<std::uint32_t>(file, at + 8);
        if (name == "data") {
            if (bytesPerSecond == 0) throw Exception("the wave file doesn't say how fast it is");
            // If a cut file claims 1000 bytes and holds 600, 600 count.
            return {at, std::min<std::size_t>(size, file.size() - at), bytesPerSecond};
        }
        // Chunks begin at even places: a content of 5 bytes is followed by one of padding, so this
        // moves on by 6.
        at += std::size_t{size} + size % 2;
    }
}

// The last page of the stream knows how many samples there were.
float LengthOfOgg(const LateFile& file) {
    const auto header = file.beginning.substr(0, 256).find("\x01vorbis");
    if (header == std::string::npos) throw Exception("the sound file isn't Ogg Vorbis");
    const std::string end = file.ReadLast(kLargestPage);
    const auto last = end.rfind("OggS");
    if (last == std::string::npos) throw Exception("the sound file has no last page");
    // The mark takes 7 bytes, the version 4 and the channels 1, which puts the rate at 12.
    const auto rate = NumberAt<std::uint32_t>(file.beginning, header + 12);
    // Behind the 4 letters come a byte of version and one of flags, then the number of samples per
    // channel up to this page.
    const auto samples = NumberAt<std::int64_t>(end, last + 6);
    if (rate == 0 || samples < 0) throw Exception("the sound file is broken");
    return static_cast<float>(static_cast<double>(samples) / rate);
}

// ---- Decoding ------------------------------------------------------------------------------------------------------

// A few bytes may claim to be hours of silence.
constexpr std::size_t kMostSamples = std::size_t{2} * kSoundRate * 60 * 20;
// Small parts keep the size within an int and let Fetch check the limit after each one: 16384
// frames at a rate of 1000 become about 722,000.
constexpr std::size_t kMostFrames = 1 << 14;  // to be converted at once

struct Form {
    SDL_AudioFormat sample;
    int channels, rate;

    bool operator==(const Form&) const = default;
    // SDL's sums run over beyond that.
    bool IsUsual() const { return channels >= 1 && channels <= 8 && rate >= 1000 && rate <= 384'000; }
};

template <auto kFree>
struct Free {
    void operator()(auto* what) const { kFree(what); }
};

// Takes samples in any form.
class Recorder {
public:
    // A file may change its form on the way.
    void Add(const Form& form, std::span<const std::uint8_t> bytes) {
        if (form != _form) {
            // The old stream may still hold back samples, which must be fetched before it is
            // replaced.
            End();
            if (!form.IsUsual()) throw Exception("its form is unknown");
            _stream.reset(SDL_NewAudioStream(form.sample, static_cast<std::uint8_t>(form.channels), form.rate,
                                             AUDIO_S16SYS, 2, kSoundRate));
            if (!_stream) throw Exception(SDL_GetError());
            _form = form;
        }
        const std::size_t frame = std::size_t(SDL_AUDIO_BITSIZE(form.sample)) / 8 * form.channels;
        // A rest that is smaller than a frame is dropped.
        while (bytes.size() >= frame) {
            const auto part = bytes.first(std::min(bytes.size() / frame, kMostFrames) * frame);
            if (SDL_AudioStreamPut(_stream.get(), part.data(), static_cast<int>(part.size())) != 0) {
                throw Exception(SDL_GetError());
            }
            Fetch();
            bytes = bytes.subspan(part.size());
        }
    }
    std::vector<std::int16_t> Take() {
        End();
        if (_samples.empty()) throw Exception("nothing of it can be heard");
        _samples.shrink_to_fit();
        return std::move(_samples);
    }

private:
    void End() {
        if (!_stream) return;
        SDL_AudioStreamFlush(_stream.get());
        Fetch();
    }
    void Fetch() {
        const auto bytes = static_cast<std::size_t>(SDL_AudioStreamAvailable(_stream.get()));
        const std::size_t before = _samples.size(), size = before + bytes / sizeof _samples[0];
        // Checked before the vector grows, so that a sound over the limit doesn't get the memory
        // first.
        if (size > kMostSamples) throw Exception("it is too long for a sound");
        _samples.resize(size);
        SDL_AudioStreamGet(_stream.get(), _samples.data() + before, static_cast<int>(bytes));
    }

    std::optional<Form> _form;
    std::unique_ptr<SDL_AudioStream, Free<SDL_FreeAudioStream>> _stream;
    std::vector<std::int16_t> _samples;
};

void DecodeOgg(std::string_view file, Recorder& into) {
    const auto read = [](void* to, std::size_t size, std::size_t count, void* from) {
        // This is the view given to ov_open_callbacks. Each read cuts off its front, and a count
        // of 0 tells the library that the file is at its end.
        auto& rest = *static_cast<std::string_view*>(from);
        count = std::min(count, rest.size() / size);
        std::memcpy(to, rest.data(), size * count);
        rest.remove_prefix(size * count);
        return count;
    };
    OggVorbis_File ogg;
    // Without a function to seek, the library reads the file as a stream, from front to back.
    if (ov_open_callbacks(&file, &ogg, nullptr, 0, {read, nullptr, nullptr, nullptr}) != 0) {
        throw Exception("it isn't Ogg Vorbis");
    }
    // Set up only after a successful opening, as ov_clear needs an opened file.
    const std::unique_ptr<OggVorbis_File, Free<ov_clear>> closed(&ogg);
    for (std::uint8_t part[1 << 14];;) {
        const long bytes = ov_read(&ogg, reinterpret_cast<char*>(part), sizeof part, 0, 2, 1, nullptr);
        // A gap in the data; what follows it may still be decoded.
        if (bytes == OV_HOLE) continue;
        // 0 is the end and a negative number an error. Either way what was decoded so far is kept,
        // and Take throws if that is nothing.
        if (bytes <= 0) return;
        // Asked after each read, because a chained stream may change its channels or rate.
        const vorbis_info* const now = ov_info(&ogg, -1);
        into.Add({AUDIO_S16LSB, now->channels, static_cast<int>(now->rate)},
                 std::span(part).first(static_cast<std::size_t>(bytes)));
    }
}

void DecodeWave(std::string file, Recorder& into) {
    // SDL would take as much memory as a cut file claims to need.
    const Wave wave = FindSamples(file);
    const auto there = static_cast<std::uint32_t>(wave.size);
    // The chunk's size stands in the 4 bytes before its content; it is replaced by what is really
    // there.
    std::memcpy(&file[wave.at - sizeof there], &there, sizeof there);
    SDL_RWops* const source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    SDL_AudioSpec spec{};
    std::uint8_t* bytes = nullptr;
    std::uint32_t size = 0;
    // The 1 makes SDL close the source itself, also when loading fails.
    if (!source || !SDL_LoadWAV_RW(source, 1, &spec, &bytes, &size)) throw Exception(SDL_GetError());
    const std::unique_ptr<std::uint8_t, Free<SDL_FreeWAV>> freed(bytes);
    into.Add({spec.format, spec.channels, spec.freq}, {bytes, size});
}

}  // namespace

float LengthOfSound(const LateFile& file) {
    if (file.beginning.starts_with("RIFF")) {
        const Wave wave = FindSamples(file.Read());
        // 88,200 bytes at 176,400 a second are 0.5 s.
        return static_cast<float>(wave.size) / static_cast<float>(wave.bytesPerSecond);
    }
    if (file.beginning.starts_with("OggS")) return LengthOfOgg(file);
    throw Exception("the sound file is neither Ogg Vorbis nor wave");
}

std::vector<std::int16_t> DecodeSound(std::string file) {
    Recorder recorder;
    if (file.starts_with("RIFF")) {
        DecodeWave(std::move(file), recorder);
    } else {
        DecodeOgg(file, recorder);
    }
    return recorder.Take();
}

}  // namespace Engine
