#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Pack {

// One movement that all characters share: a track for each group that moves, and for the face.
struct Animation {
    // Time (0 to 1), then degrees, shift x and y, scale x and y.
    struct Key {
        float time, values[5];
    };

    float seconds = 1;
    int frames = 1;
    bool loops = false;
    std::map<std::string, std::vector<Key>> tracks;
    std::vector<std::pair<float, std::string>> faces;

    // Where a group is at a moment, 0 to 1; at rest without a track.
    Key At(const std::string& group, float time) const;
};

// The shared poses, as rules of a stylesheet that leave a character's drawing untouched.
class Poses {
public:
    explicit Poses(std::string_view json);

    // The part of the drawing that all frames show.
    const std::string& Stage() const { return _stage; }
    int StageWidth() const { return _stageWidth; }
    int StageHeight() const { return _stageHeight; }
    const std::map<std::string, Animation>& Animations() const { return _animations; }

    // The animation as this character does it.
    Animation For(std::string_view character, const std::string& animation) const;
    // The rules for one moment, 0 to 1.
    std::string Stylesheet(std::string_view svg, const Animation& animation, float time) const;

private:
    std::string _stage;
    int _stageWidth = 0, _stageHeight = 0;
    float _root[2] = {};
    std::map<std::string, Animation> _animations;
    std::map<std::string, std::map<std::string, Animation>, std::less<>> _overrides;
};

}  // namespace Pack
