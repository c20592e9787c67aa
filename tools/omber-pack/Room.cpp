#include "omber-pack/Room.h"

namespace Pack {
namespace {

// A sound between two walls: each time it comes back it is softer, and duller.
class Echo {
public:
    explicit Echo(int length) : _line(length) {}
    float Pass(float sample) {
        constexpr float kReturn = 0.8f, kDull = 0.35f;
        const float heard = _line[_at];
        _dulled = heard * (1 - kDull) + _dulled * kDull;
        _line[_at] = sample + _dulled * kReturn;
        _at = (_at + 1) % _line.size();
        return heard;
    }

private:
    std::vector<float> _line;
    std::size_t _at = 0;
    float _dulled = 0;
};

// Blurs what would be heard as single echoes.
class Blur {
public:
    explicit Blur(int length) : _line(length) {}
    float Pass(float sample) {
        const float heard = _line[_at];
        _line[_at] = sample + heard * 0.5f;
        _at = (_at + 1) % _line.size();
        return heard - sample;
    }

private:
    std::vector<float> _line;
    std::size_t _at = 0;
};

}  // namespace

void AddRoom(Stereo& sound, float share, bool loops) {
    if (share <= 0) return;
    // In samples. The ears hear different walls, and these swallow none of the five notes that we use, nor let one
    // boom.
    constexpr int kEchoes[2][6] = {{1135, 1187, 1296, 1354, 1420, 1468}, {1126, 1181, 1257, 1334, 1405, 1491}};
    constexpr int kBlurs[2][3] = {{563, 465, 369}, {579, 401, 332}};
    for (int side = 0; side < 2; ++side) {
        std::vector<Echo> echoes;
        for (const int length : kEchoes[side]) echoes.emplace_back(length);
        std::vector<Blur> blurs;
        for (const int length : kBlurs[side]) blurs.emplace_back(length);
        const auto room = [&](float sample) {
            float wet = 0;
            for (Echo& echo : echoes) wet += echo.Pass(sample);
            for (Blur& blur : blurs) wet = blur.Pass(wet);
            return wet * 0.12f;
        };
        std::vector<float>& samples = sound.sides[side];
        if (loops) {
            for (const float sample : samples) room(sample);
        }
        for (float& sample : samples) sample += room(sample) * share;
    }
}

}  // namespace Pack
