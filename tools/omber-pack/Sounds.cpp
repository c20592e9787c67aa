#include "omber-pack/Sounds.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/core/Error.h"
#include "omber-pack/Instruments.h"
#include "omber-pack/Room.h"

extern char** environ;

namespace Pack {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// Changes with the instruments, so that everything is played anew.
constexpr std::string_view kVersion = "4";

// "A4", "F#5"; or a number, in hertz.
float Pitch(const std::string& note) {
    constexpr std::string_view kNames = "C D EF G A B";
    const std::size_t step = kNames.find(note[0]);
    if (note[0] == ' ' || step == std::string_view::npos) {
        const float hertz = std::strtof(note.c_str(), nullptr);
        if (hertz <= 0) throw Engine::Exception("\"" + note + "\" is no note");
        return hertz;
    }
    const bool sharp = note.size() > 1 && note[1] == '#';
    const int octave = std::atoi(note.c_str() + (sharp ? 2 : 1));
    const int above = static_cast<int>(step) + sharp + (octave - 4) * 12 - 9;
    return 440 * std::exp2(static_cast<float>(above) / 12);
}

// Plays one voice into a buffer: a row of notes on one instrument, one each step, as many times as it says. "A4+D5" is
// two at once, "." nothing new, and "-" ends what can be damped, which else lasts until the next note.
// A loose voice is never quite in time, nor always as loud, as a hand is.
void Perform(const Json& voice, std::vector<float>& buffer) {
    const std::string instrument = voice.at("instrument").get<std::string>();
    const float step = voice.value("step", 0.0f), swell = voice.value("swell", 1.0f);
    const float loose = voice.value("loose", 0.0f);
    float time = voice.value("at", 0.0f), loud = voice.value("volume", 1.0f);
    std::uint32_t random = 2166136261;
    const auto chance = [&] {
        random = random * 1664525 + 1013904223;
        return static_cast<float>(random >> 8) / (1 << 24);
    };
    std::string text;
    for (int times = voice.value("times", 1); times > 0; --times) text += voice.at("notes").get<std::string>() + " ";
    std::istringstream notes(text);
    const std::vector<std::string> row{std::istream_iterator<std::string>(notes), {}};
    for (auto token = row.begin(); token != row.end(); ++token, time += step, loud *= swell) {
        const auto next = std::find_if(token + 1, row.end(), [](const std::string& other) { return other != "."; });
        const float lasts = next == row.end() ? INFINITY : static_cast<float>(next - token) * step;
        std::istringstream chord(*token);
        for (std::string note; std::getline(chord, note, '+');) {
            if (note == "." || note == "-") continue;
            const float late = loose * chance(), soft = loose > 0 ? 0.3f * chance() : 0;
            Play(buffer, static_cast<std::size_t>((time + late) * kSampleRate), instrument, Pitch(note),
                 loud * (1 - soft), lasts);
        }
    }
}

// A sound is a list of voices, each at its place between left (-1) and right (1), and the room around them.
Stereo Perform(const Json& score) {
    const auto length = static_cast<std::size_t>(score.at("seconds").get<float>() * kSampleRate);
    if (length == 0) throw Engine::Exception("lasts no time");
    const bool loops = score.value("loop", false);
    Stereo sound{{std::vector<float>(length), std::vector<float>(length)}};
    for (const Json& voice : score.at("voices")) {
        std::vector<float> part(length);
        Perform(voice, part);
        const float place = voice.value("place", 0.0f);
        for (int side = 0; side < 2; ++side) {
            const float gain = std::min(1.0f, side == 0 ? 1 - place : 1 + place);
            // What sounds on behind the end of a loop belongs to its beginning.
            const std::size_t end = loops ? part.size() : length;
            for (std::size_t i = 0; i < end; ++i) sound.sides[side][i % length] += part[i] * gain;
        }
    }
    AddRoom(sound, score.value("room", 0.0f), loops);

    float peak = 0.001f;
    for (const auto& side : sound.sides) {
        for (const float sample : side) peak = std::max(peak, std::abs(sample));
    }
    const float gain = score.value("level", 0.7f) / peak, fade = static_cast<float>(length) * 0.1f;
    for (auto& side : sound.sides) {
        for (std::size_t i = 0; i < length; ++i) {
            side[i] *= gain * (loops ? 1 : std::min(1.0f, static_cast<float>(length - i) / fade));
        }
    }
    return sound;
}

std::string Wave(const Stereo& sound) {
    std::string data;
    const auto put = [&](auto value) {
        char bytes[sizeof value];
        std::memcpy(bytes, &value, sizeof value);
        data.append(bytes, sizeof value);
    };
    const auto& [left, right] = sound.sides;
    const auto size = static_cast<std::uint32_t>(left.size() * 4);
    data += "RIFF";
    put(size + 36);
    data += "WAVEfmt ";
    put(std::uint32_t{16});
    put(std::uint16_t{1});
    put(std::uint16_t{2});
    put(std::uint32_t{kSampleRate});
    put(std::uint32_t{kSampleRate * 4});
    put(std::uint16_t{4});
    put(std::uint16_t{16});
    data += "data";
    put(size);
    for (std::size_t i = 0; i < left.size(); ++i) {
        for (const float sample : {left[i], right[i]}) {
            put(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
        }
    }
    return data;
}

// The same bytes every time: the stream's serial number is given.
void Encode(const fs::path& wave, const fs::path& ogg) {
    std::string arguments[] = {"oggenc", "-Q", "-q", "4", "-s", "1", wave.string(), "-o", ogg.string()};
    char* pointers[std::size(arguments) + 1] = {};
    for (std::size_t i = 0; i < std::size(arguments); ++i) pointers[i] = arguments[i].data();
    pid_t process = 0;
    int status = -1;
    if (posix_spawnp(&process, "oggenc", nullptr, nullptr, pointers, environ) != 0) {
        throw Engine::Exception("oggenc can't be started (package vorbis-tools)");
    }
    waitpid(process, &status, 0);
    if (status != 0) throw Engine::Exception("could not be encoded");
}

}  // namespace

void AddSounds(Jobs& jobs, const fs::path& content) {
    const Json sounds = ReadJson(content / "sounds" / "sounds.json");
    for (const auto& [name, score] : sounds.items()) {
        jobs.Add("sounds/" + name + ".ogg", Key().Add(kVersion).Add(score.dump()),
                 [score = score](const fs::path& path) {
                     const fs::path wave = path.string() + ".wav", part = path.string() + ".part";
                     WriteFile(wave, Wave(Perform(score)));
                     Encode(wave, part);
                     fs::remove(wave);
                     fs::rename(part, path);
                 });
    }
}

}  // namespace Pack
