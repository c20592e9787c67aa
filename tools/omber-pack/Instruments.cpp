#include "omber-pack/Instruments.h"

#include <cmath>
#include <cstdint>
#include <numbers>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Error.h"

namespace Pack {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

// One tone in a note: its pitch against the note's, how loud it is, and the time in which it halves.
struct Partial {
    float ratio, level, halfLife;
};

// Noise in a note, let through around one pitch.
struct Breath {
    float level, hertz, width, attack, halfLife;
};

struct Instrument {
    std::string_view name;
    float seconds, attack;
    float bend;  // how far the pitch falls while the note sounds, as a share
    std::span<const Partial> partials;
    Breath breath;
    float release = 0;  // what can be damped ends with the next note, within this time; all else rings on
};

constexpr Partial kThumbPiano[] = {
    {1, 0.75f, 0.36f}, {2, 0.2f, 0.2f}, {3, 0.1f, 0.14f}, {5.4f, 0.22f, 0.08f}, {8.9f, 0.1f, 0.03f}};
constexpr Partial kBell[] = {{1, 0.5f, 0.5f}, {2.01f, 0.28f, 0.35f}, {2.76f, 0.22f, 0.22f}, {5.41f, 0.12f, 0.1f}};
constexpr Partial kWood[] = {{1, 0.9f, 0.014f}, {2.7f, 0.3f, 0.006f}, {0.5f, 0.35f, 0.02f}};
constexpr Partial kPebble[] = {{1, 0.5f, 0.012f}, {1.73f, 0.35f, 0.008f}, {2.9f, 0.2f, 0.004f}};
constexpr Partial kCoin[] = {{1, 0.3f, 0.07f}, {1.52f, 0.25f, 0.05f}, {2.31f, 0.2f, 0.04f}, {3.9f, 0.1f, 0.02f}};
constexpr Partial kStrings[] = {{1, 0.4f, 1.6f}, {1.004f, 0.35f, 1.6f}, {2.0f, 0.1f, 1.0f}, {3.0f, 0.04f, 0.8f}};
constexpr Partial kBass[] = {{1, 0.9f, 0.3f}, {2, 0.2f, 0.12f}, {3, 0.06f, 0.05f}};
constexpr Partial kCricket[] = {{1, 0.5f, 0.02f}, {1.02f, 0.4f, 0.02f}};
constexpr Partial kBottle[] = {{1, 0.65f, 1.5f}, {1.003f, 0.14f, 1.5f}, {2, 0.05f, 0.8f}, {3, 0.06f, 0.4f}};
constexpr Partial kReeds[] = {{1, 0.32f, 2}, {1.006f, 0.25f, 2}, {2, 0.22f, 1.5f},
                              {3, 0.15f, 1}, {4, 0.07f, 1},      {5, 0.05f, 1}};

constexpr Instrument kInstruments[] = {
    {"thumb piano", 1.8f, 0.002f, 0, kThumbPiano, {0.15f, 900, 0.7f, 0.001f, 0.004f}},
    {"bell", 2.4f, 0.002f, 0, kBell, {}},
    {"wood", 0.16f, 0.001f, 0.25f, kWood, {0.25f, 1200, 0.8f, 0.001f, 0.004f}},
    {"pebble", 0.1f, 0.0005f, 0.05f, kPebble, {0.3f, 3200, 0.6f, 0.0005f, 0.004f}},
    {"coin", 0.5f, 0.001f, 0, kCoin, {0.1f, 6000, 0.5f, 0.0005f, 0.003f}},
    {"strings", 4.0f, 0.5f, 0, kStrings, {}, 0.5f},
    {"bass", 1.4f, 0.008f, 0, kBass, {}, 0.06f},
    {"cricket", 0.12f, 0.008f, 0, kCricket, {}},
    {"bottle", 3.2f, 0.05f, 0, kBottle, {0.14f, 1, 0.5f, 0.03f, 0.3f}, 0.07f},
    {"reeds", 3.2f, 0.04f, 0, kReeds, {}, 0.05f},
    {"paper", 0.32f, 0, 0, {}, {1.4f, 1, 0.9f, 0.07f, 0.045f}},
    {"blow", 0.35f, 0.002f, 0.6f, kBass, {1.2f, 500, 0.9f, 0.002f, 0.03f}},
    {"wind", 3.0f, 0, 0, {}, {0.35f, 1, 0.9f, 1.2f, 0.7f}},
};

// A note begins softly, so that it doesn't click.
float Soft(float attack, float time) { return attack <= 0 ? 1 : std::min(1.0f, time / attack); }

}  // namespace

void Play(std::vector<float>& buffer, std::size_t from, std::string_view name, float hertz, float volume, float lasts) {
    const Instrument* instrument = nullptr;
    for (const Instrument& entry : kInstruments) {
        if (entry.name == name) instrument = &entry;
    }
    if (!instrument) throw Engine::Exception("there is no instrument \"" + std::string(name) + "\"");
    const bool isDamped = instrument->release > 0;
    const float seconds = isDamped ? std::min(instrument->seconds, lasts + instrument->release) : instrument->seconds;
    const auto length = static_cast<std::size_t>(seconds * kSampleRate);
    if (buffer.size() < from + length) buffer.resize(from + length);

    struct Tone {
        float phase, level, fade;
    };
    std::vector<Tone> tones;
    for (const Partial& partial : instrument->partials) {
        tones.push_back({0, partial.level, std::exp2(-1 / (partial.halfLife * kSampleRate))});
    }
    std::uint32_t noise = 12345;
    float low = 0, band = 0;
    const Breath& breath = instrument->breath;
    // A breath of pitch 1 follows the note.
    const float centre = breath.hertz == 1 ? hertz : breath.hertz;
    const float cut = 2 * std::sin(kTurn / 2 * std::min(centre, 10000.0f) / kSampleRate);
    for (std::size_t i = 0; i < length; ++i) {
        const float time = static_cast<float>(i) / kSampleRate;
        // At least the last hundredth of a second fades, so that a note never ends with a click.
        const float end =
            std::min(1.0f, static_cast<float>(length - i) / (std::max(0.01f, instrument->release) * kSampleRate));
        const float pitch = hertz * (1 - instrument->bend * time / instrument->seconds);
        float sample = 0;
        for (std::size_t t = 0; t < tones.size(); ++t) {
            Tone& tone = tones[t];
            if (tone.level < 1e-5f) continue;
            tone.phase += pitch * instrument->partials[t].ratio / kSampleRate;
            tone.phase -= std::floor(tone.phase);
            sample += std::sin(tone.phase * kTurn) * tone.level;
            tone.level *= tone.fade;
        }
        sample *= Soft(instrument->attack, time);
        if (breath.level > 0) {
            noise = noise * 1664525 + 1013904223;
            const float white = static_cast<float>(noise >> 8) / 8388608.0f - 1;
            low += cut * band;
            band += cut * (white - low - breath.width * band);
            const float after = std::max(0.0f, time - breath.attack);
            sample += band * breath.level * Soft(breath.attack, time) * std::exp2(-after / breath.halfLife);
        }
        buffer[from + i] += sample * volume * end;
    }
}

}  // namespace Pack
