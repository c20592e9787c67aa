#include "omber-pack/Sounds.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/core/Error.h"
#include "omber-pack/Instruments.h"

extern char** environ;

namespace Pack {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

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

// A sound is a list of voices; a voice is an instrument and a row of notes, one each step: "." is silence, "A4+D5" two
// at once.
std::vector<float> Perform(const Json& score) {
    const auto length = static_cast<std::size_t>(score.at("seconds").get<float>() * kSampleRate);
    const bool loops = score.value("loop", false);
    std::vector<float> buffer(length);
    for (const Json& voice : score.at("voices")) {
        const std::string instrument = voice.at("instrument").get<std::string>();
        const float step = voice.value("step", 0.0f), volume = voice.value("volume", 1.0f);
        const float start = voice.value("at", 0.0f), swell = voice.value("swell", 1.0f);
        std::istringstream notes(voice.at("notes").get<std::string>());
        float time = start, loud = volume;
        for (std::string token; notes >> token; time += step, loud *= swell) {
            std::istringstream chord(token);
            for (std::string note; std::getline(chord, note, '+');) {
                if (note != ".")
                    Play(buffer, static_cast<std::size_t>(time * kSampleRate), instrument, Pitch(note), loud);
            }
        }
    }
    // What sounds on behind the end of a loop belongs to its beginning.
    if (loops) {
        for (std::size_t i = length; i < buffer.size(); ++i) buffer[i % length] += buffer[i];
    }
    buffer.resize(length);
    float peak = 0.001f;
    for (const float sample : buffer) peak = std::max(peak, std::abs(sample));
    const float gain = score.value("level", 0.7f) / peak;
    for (std::size_t i = 0; i < length; ++i) {
        const float end = loops ? 1 : std::min(1.0f, static_cast<float>(length - i) / (0.02f * kSampleRate));
        buffer[i] *= gain * end;
    }
    return buffer;
}

std::string Wave(const std::vector<float>& samples) {
    std::string data;
    const auto put = [&](auto value) {
        char bytes[sizeof value];
        std::memcpy(bytes, &value, sizeof value);
        data.append(bytes, sizeof value);
    };
    const auto size = static_cast<std::uint32_t>(samples.size() * 2);
    data += "RIFF";
    put(size + 36);
    data += "WAVEfmt ";
    put(std::uint32_t{16});
    put(std::uint16_t{1});
    put(std::uint16_t{1});
    put(std::uint32_t{kSampleRate});
    put(std::uint32_t{kSampleRate * 2});
    put(std::uint16_t{2});
    put(std::uint16_t{16});
    data += "data";
    put(size);
    for (const float sample : samples) {
        put(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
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
    const Json sounds = Json::parse(ReadFile(content / "sounds" / "sounds.json"));
    for (const auto& [name, score] : sounds.items()) {
        jobs.Add("sounds/" + name + ".ogg", Key().Add("1").Add(score.dump()), [score = score](const fs::path& path) {
            const fs::path wave = path.string() + ".wav", part = path.string() + ".part";
            WriteFile(wave, Wave(Perform(score)));
            Encode(wave, part);
            fs::remove(wave);
            fs::rename(part, path);
        });
    }
}

}  // namespace Pack
