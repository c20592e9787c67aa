/*
 * Records by alternating between normal speed and near standstill. Each update while recording
 * adds the clock's delta, and once the next picture is due it writes one and slows the clock until
 * the following update. StopRecord has to be called to end this, as it also brings the time scale
 * back to 1.
 */
#include "ui/common/Recorder.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Pictures.h"
#include "engine/text/Dates.h"
#include "engine/text/Format.h"

void Recorder::Init() {
    _isRecording = false;
    _recordTimePass = 0;
    _frame = 0;
}

void Recorder::StartRecord() {
    // A start during a recording thus begins again at picture 1.
    Init();
    const std::string root = path.empty() ? Part<Engine::Paths>().DataPath() + "/recordings" : path;
    const Engine::DateParts now = Engine::PartsOf(Clock().LocalNow());
    _folderAt = root + Engine::Format("/{0:0000}{1:00}{2:00}{3:00}{4:00}{5:00}", now.year, now.month, now.day, now.hour,
                                      now.minute, now.second);
    Engine::Files::CreateFolder(_folderAt);
    _isRecording = true;
}

void Recorder::StopRecord() {
    Clock().SetTimeScale(1);
    Init();
}

void Recorder::OnUpdate() {
    if (!_isRecording) return;
    Clock().SetTimeScale(1);
    _recordTimePass += Clock().Delta();
    // At 30 fps, with one picture taken, the second is due once more than 1/30 second has passed.
    // An update takes at most one picture.
    if (_recordTimePass <= static_cast<float>(_frame) / fps) return;
    ++_frame;
    Clock().SetTimeScale(0.0001f);
    Print();
}

void Recorder::Print() const {
    Engine::Camera* const camera = Engine::Camera::Main();
    // The number has been used up by then, so a missing camera leaves a gap in the file names.
    if (!camera) return Engine::Log::Warning("there is no main camera to record");
    const auto picture = camera->RenderTo(static_cast<int>(resolution.x), static_cast<int>(resolution.y));
    Engine::Files::Write(_folderAt + "/" + std::to_string(_frame) + ".png", Engine::WritePng(picture));
}
