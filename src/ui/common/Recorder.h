#pragma once

#include <string>

#include "engine/scene/Component.h"

// Writes what the main camera sees, as numbered pictures of a film. While it takes one, the game stands still.
class Recorder final : public Engine::Component {
public:
    // Of the pictures, in pixels; set it first.
    static inline Engine::Vector2 resolution;
    static inline float fps = 30;
    // Where recordings lie; empty: "recordings" among the program's own files.
    static inline std::string path;

    // In a new folder, called after the local time.
    void StartRecord();
    void StopRecord();

    void OnUpdate() override;

private:
    void Init();
    void Print() const;

    bool _isRecording = false;
    float _recordTimePass = 0;  // seconds since it began
    int _frame = 0;             // the last picture's number
    std::string _folderAt;
};
