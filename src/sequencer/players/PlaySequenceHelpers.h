#pragma once

// Players of whole sequences. What belongs to the battler himself goes on only while his player is stepped; what
// belongs to the scene runs to its end by itself.

#include <deque>

#include "async/composable/CoroutineExecuter.h"
#include "sequencer/players/PlayTimelineHelper.h"

namespace Kyrra {

class IPlaySequenceHelper {
public:
    virtual ~IPlaySequenceHelper() = default;
    virtual void Play(int startFrame) = 0;
    virtual void Resume() = 0;
    // One frame, at this speed; true while there is more.
    virtual bool Update(float speed) = 0;
    // Whoever pauses it stops stepping it; the scene's part goes on.
    virtual void Pause() = 0;
    virtual void Stop() = 0;
    // Shows one frame, and pauses there.
    virtual void Sample(int frame) = 0;
    // The scene's part at once, too.
    virtual void ForceStopInEditor() = 0;
    virtual bool IsPlaying() const = 0;
    virtual bool IsPaused() const = 0;
    virtual int GetCurrentFrame() const = 0;
};

// For a sequence without timelines.
class DummyPlaySequenceHelper final : public IPlaySequenceHelper {
public:
    void Play(int) override {}
    void Resume() override {}
    bool Update(float) override { return false; }
    void Pause() override {}
    void Stop() override {}
    void Sample(int) override {}
    void ForceStopInEditor() override {}
    bool IsPlaying() const override { return false; }
    bool IsPaused() const override { return false; }
    int GetCurrentFrame() const override { return 0; }
};

// What all real players have: a part that is stepped, and whether they play or pause.
class SteppedSequencePlayer : public IPlaySequenceHelper {
public:
    void Play(int startFrame) final;
    void Resume() final;
    bool Update(float speed) override;
    void Pause() final;
    void Stop() final;
    void Sample(int frame) final;
    void ForceStopInEditor() override { Stop(); }
    bool IsPlaying() const override { return _isPlaying; }
    bool IsPaused() const final { return _isPaused; }
    int GetCurrentFrame() const override { return _stepped->GetCurrentFrame(); }

protected:
    virtual void StartParts(int startFrame) { _stepped->Play(startFrame); }
    virtual void StopParts() { _stepped->Stop(); }
    virtual void SampleParts(int frame) { _stepped->Sample(frame); }

    std::unique_ptr<IPlayTimelineHelper> _stepped;

private:
    bool _isPlaying = false, _isPaused = false;
};

// Plays the sequence's own timelines, all of them while it is stepped: talks, and what buffs show.
class DirectPlaySequenceHelper final : public SteppedSequencePlayer {
public:
    DirectPlaySequenceHelper(KSequence& sequence, bool loop);
};

// One run of the scene's timelines. It lives as long as its routine, whoever has started it.
struct PlaySceneTimelineTask {
    std::unique_ptr<IPlayTimelineHelper> TimelineHelper;
    bool IsCanceled = false;
    bool isRunning = false;  // some executer steps it
};
using SceneTask = std::shared_ptr<PlaySceneTimelineTask>;

// Plays copies: the battler's while it is stepped, the scene's on an executer. For skills.
class SingleSceneTimelineOnExecuterHelper final : public SteppedSequencePlayer {
public:
    SingleSceneTimelineOnExecuterHelper(KSequence& sequence, Dravel::CoroutineExecuter& sceneExecuter, bool loop);

    bool Update(float speed) override;
    void ForceStopInEditor() override;
    bool IsPlaying() const override;
    int GetCurrentFrame() const override;

private:
    void StartParts(int startFrame) override;
    void StopParts() override;
    void SampleParts(int frame) override;

    Dravel::CoroutineExecuter& _sceneExecuter;
    SceneTask _sceneTimelineTask;
    std::shared_ptr<float> _speed = std::make_shared<float>(1);
};

// Begins the scene's part anew with every loop of the battler's, while earlier ones still run out.
class OverlapLoopSceneTimelineOnExecuterHelper final : public SteppedSequencePlayer {
public:
    OverlapLoopSceneTimelineOnExecuterHelper(KSequence& sequence, Dravel::CoroutineExecuter& sceneExecuter);

    bool Update(float speed) override;
    void ForceStopInEditor() override;

private:
    using Pool = std::deque<SceneTask>;

    void StartParts(int startFrame) override;
    void StopParts() override;
    void SampleParts(int frame) override;
    void SpawnAndPushSceneTimeline(int startFrame);
    SceneTask GetOrCreateSceneTimelineTask();

    Ref<KSequence> _sequence;
    Dravel::CoroutineExecuter& _sceneExecuter;
    float _sceneTimelineLengthTime;
    std::shared_ptr<Pool> _sceneTimelineTaskPool = std::make_shared<Pool>();  // have ended, and wait to be used again
    std::vector<SceneTask> _ownedSceneTimelineTask;
    std::shared_ptr<float> _speed = std::make_shared<float>(1);
};

}  // namespace Kyrra
