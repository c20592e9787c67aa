/*
 * Steps a sequence in two parts. SteppedSequencePlayer keeps the playing and paused flags and
 * steps one timeline helper from Update; the derived players fill in how parts are started,
 * stopped and sampled. Two of them clone the timelines and give the scene's copies to PlayScene, a
 * routine on an executer that shares the task and the speed with the player and can outlast it.
 * Timelines must be initialised before their living limiters are asked for.
 */
#include "sequencer/players/PlaySequenceHelpers.h"

#include "async/util/DeltaTimer.h"
#include "sequencer/players/KyrraExtensionMethod.h"

namespace Kyrra {

using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

// A player of timelines that are made ready for it.
std::unique_ptr<IPlayTimelineHelper> MakePlayer(const SharedTimelines& timelines, TimeLimiters limiters, bool loop,
                                                std::optional<float> loopTime = {}, std::function<void()> onLoop = {}) {
    // Without a given loop time the longest timeline decides: 2 and 3 seconds give 3.
    return PlayTimelineHelper::CreateTimelineHelper(timelines, std::move(limiters), loop,
                                                    loopTime.value_or(KyrraExtensionMethod::GetLengthTime(*timelines)),
                                                    std::move(onLoop));
}

void InitAll(const SharedTimelines& timelines) {
    for (const Box<KTimeline>& timeline : timelines->items) InitTimeline(*timeline);
}

// Runs a scene's part to its end, and afterwards hands it back if there is a pool to go to.
Routine PlayScene(SceneTask task, std::shared_ptr<const float> speed, std::shared_ptr<std::deque<SceneTask>> pool) {
    // Task, speed and pool are held by value in the routine, so they live on when the player is
    // gone. The speed is read anew each frame; once nobody steps the player, the last one written
    // stays in force.
    while (!task->IsCanceled && !task->TimelineHelper->IsEnd()) {
        task->TimelineHelper->Update(DeltaTimer::Timer().DeltaTime() * *speed);
        co_yield NextFrame;
    }
    task->TimelineHelper->Stop();
    // Both flags are reset before the task enters the pool, since whoever takes it out hands it to
    // Run, which starts nothing while isRunning is set.
    task->IsCanceled = task->isRunning = false;
    if (pool) pool->push_back(task);
}

void Run(Dravel::CoroutineExecuter& executer, const SceneTask& task, const std::shared_ptr<float>& speed,
         std::shared_ptr<std::deque<SceneTask>> pool = {}) {
    // A task that still runs gets no second routine, which would step it twice per frame.
    if (!std::exchange(task->isRunning, true)) executer.Run(PlayScene(task, speed, std::move(pool)));
}

}  // namespace

// ---- SteppedSequencePlayer -----------------------------------------------------------------------------------------

void SteppedSequencePlayer::Play(int startFrame) {
    // Does nothing while playing; from a pause it starts the parts anew at the given frame, where
    // Resume goes on from where they stand.
    if (_isPlaying) return;
    StartParts(startFrame);
    _isPlaying = true;
    _isPaused = false;
}

void SteppedSequencePlayer::Resume() {
    if (std::exchange(_isPaused, false)) _isPlaying = true;
}

void SteppedSequencePlayer::Pause() {
    if (std::exchange(_isPlaying, false)) _isPaused = true;
}

bool SteppedSequencePlayer::Update(float speed) {
    // Reaching the end leaves the playing flag set, so Stop has to come before Play can start
    // again.
    if (_stepped->IsEnd()) return false;
    _stepped->Update(DeltaTimer::Timer().DeltaTime() * speed);
    return !_stepped->IsEnd();
}

void SteppedSequencePlayer::Stop() {
    if (!_isPlaying && !_isPaused) return;
    StopParts();
    _isPlaying = _isPaused = false;
}

void SteppedSequencePlayer::Sample(int frame) {
    // The flags are set afterwards because SampleParts may call Play, which would leave the player
    // marked as playing.
    SampleParts(frame);
    _isPlaying = false;
    _isPaused = true;
}

// ---- DirectPlaySequenceHelper --------------------------------------------------------------------------------------

DirectPlaySequenceHelper::DirectPlaySequenceHelper(KSequence& sequence, bool loop) {
    const SharedTimelines& timelines = sequence.GetTimelines();
    // Whoever played them before may have gone in the middle.
    for (const Box<KTimeline>& timeline : timelines->items) timeline->Stop();
    // Must precede the next line: GetLivingTimeLimiters skips timelines that aren't initialised.
    InitAll(timelines);
    _stepped = MakePlayer(timelines, KyrraExtensionMethod::GetLivingTimeLimiters(timelines), loop);
    sequence.SetDisplayTimelines(timelines);
}

// ---- SingleSceneTimelineOnExecuterHelper ---------------------------------------------------------------------------

SingleSceneTimelineOnExecuterHelper::SingleSceneTimelineOnExecuterHelper(KSequence& sequence,
                                                                         Dravel::CoroutineExecuter& sceneExecuter,
                                                                         bool loop)
    : _sceneExecuter(sceneExecuter), _sceneTimelineTask(std::make_shared<PlaySceneTimelineTask>()) {
    const SharedTimelines character = KyrraExtensionMethod::CloneCharacterTimeline(sequence);
    const SharedTimelines scene = KyrraExtensionMethod::CloneSceneTimeline(sequence);
    sequence.SetDisplayTimelines(scene);
    InitAll(character);
    InitAll(scene);
    // A talk holds both parts, whichever it stands in.
    TimeLimiters limiters = KyrraExtensionMethod::GetLivingTimeLimiters(character);
    std::ranges::copy(KyrraExtensionMethod::GetLivingTimeLimiters(scene), std::back_inserter(limiters));
    // Two sorted lists in a row aren't sorted: 1, 4 and then 2 must become 1, 2, 4. Both helpers
    // then receive the same list.
    KyrraExtensionMethod::SortByTime(limiters);
    _stepped = MakePlayer(character, limiters, loop);
    _sceneTimelineTask->TimelineHelper = MakePlayer(scene, limiters, loop);
}

// Steps only the battler's part; the scene's routine picks up the speed through the shared
// pointer. The result speaks for the battler's part alone.
bool SingleSceneTimelineOnExecuterHelper::Update(float speed) {
    *_speed = speed;
    return SteppedSequencePlayer::Update(speed);
}

void SingleSceneTimelineOnExecuterHelper::StartParts(int startFrame) {
    _stepped->Play(startFrame);
    _sceneTimelineTask->TimelineHelper->Play(startFrame);
    // If the routine of an earlier play still runs, it simply goes on with the restarted helper.
    Run(_sceneExecuter, _sceneTimelineTask, _speed);
}

void SingleSceneTimelineOnExecuterHelper::StopParts() {
    _stepped->Stop();
    // Only the looping ends here; the routine keeps stepping the scene until its helper is at the
    // end.
    _sceneTimelineTask->TimelineHelper->StopLoop();
}

void SingleSceneTimelineOnExecuterHelper::SampleParts(int frame) {
    if (!SteppedSequencePlayer::IsPlaying() && !IsPaused()) Play(0);
    _sceneTimelineTask->TimelineHelper->Sample(frame);
    _stepped->Sample(frame);
}

void SingleSceneTimelineOnExecuterHelper::ForceStopInEditor() {
    if (!SteppedSequencePlayer::IsPlaying() && !IsPaused()) return;
    Stop();
    _sceneTimelineTask->TimelineHelper->Stop();
    _sceneTimelineTask->IsCanceled = true;
}

bool SingleSceneTimelineOnExecuterHelper::IsPlaying() const {
    // Lasts until both parts have ended, so this can still be true after Update has returned
    // false, as with a battler's part of 2 seconds and a scene of 3.
    return SteppedSequencePlayer::IsPlaying() && !(_stepped->IsEnd() && _sceneTimelineTask->TimelineHelper->IsEnd());
}

int SingleSceneTimelineOnExecuterHelper::GetCurrentFrame() const {
    return std::max(_stepped->GetCurrentFrame(), _sceneTimelineTask->TimelineHelper->GetCurrentFrame());
}

// ---- OverlapLoopSceneTimelineOnExecuterHelper ----------------------------------------------------------------------

OverlapLoopSceneTimelineOnExecuterHelper::OverlapLoopSceneTimelineOnExecuterHelper(
    KSequence& sequence, Dravel::CoroutineExecuter& sceneExecuter)
    : _sequence(&sequence), _sceneExecuter(sceneExecuter), _sceneTimelineLengthTime(sequence.LengthTime()) {
    const SharedTimelines character = KyrraExtensionMethod::CloneCharacterTimeline(sequence);
    InitAll(character);
    // No limiters are passed, so no talk holds this player. The callback keeps a bare pointer to
    // this object, which owns the helper that calls it.
    _stepped = MakePlayer(character, {}, true, {}, [this] { SpawnAndPushSceneTimeline(0); });
}

bool OverlapLoopSceneTimelineOnExecuterHelper::Update(float speed) {
    *_speed = speed;
    return SteppedSequencePlayer::Update(speed);
}

void OverlapLoopSceneTimelineOnExecuterHelper::StartParts(int startFrame) {
    // What an earlier play has set going runs out by itself.
    _sceneTimelineTaskPool = std::make_shared<Pool>();
    // Routines still going hold the former pool and hand their tasks back there, so none of them
    // comes up for reuse in this play.
    _ownedSceneTimelineTask.clear();
    _stepped->Play(startFrame);
    // The first scene begins at the battler's own start frame, while those begun by a loop start
    // at 0.
    SpawnAndPushSceneTimeline(startFrame);
}

void OverlapLoopSceneTimelineOnExecuterHelper::SpawnAndPushSceneTimeline(int startFrame) {
    const SceneTask task = GetOrCreateSceneTimelineTask();
    if (!task) return;
    task->TimelineHelper->Play(startFrame);
    Run(_sceneExecuter, task, _speed, _sceneTimelineTaskPool);
}

// Takes the task that has waited longest, or clones a new one. With a battler's loop of 2 seconds
// and scene runs of 5, those begun at 0, 2 and 4 need three tasks; at 6 the first is free again.
// Gives null when the pool is empty and the sequence is gone.
SceneTask OverlapLoopSceneTimelineOnExecuterHelper::GetOrCreateSceneTimelineTask() {
    if (!_sceneTimelineTaskPool->empty()) {
        SceneTask oldest = std::move(_sceneTimelineTaskPool->front());
        _sceneTimelineTaskPool->pop_front();
        return oldest;
    }
    if (!_sequence) return nullptr;
    const SharedTimelines scene = KyrraExtensionMethod::CloneSceneTimeline(*_sequence);
    InitAll(scene);
    _sequence->SetDisplayTimelines(scene);
    auto task = std::make_shared<PlaySceneTimelineTask>();
    // Doesn't loop by itself, and takes the whole sequence's length even if the scene's timelines
    // are shorter.
    task->TimelineHelper = MakePlayer(scene, {}, false, _sceneTimelineLengthTime);
    return _ownedSceneTimelineTask.emplace_back(std::move(task));
}

void OverlapLoopSceneTimelineOnExecuterHelper::StopParts() {
    _stepped->Stop();
    for (const SceneTask& task : _ownedSceneTimelineTask) task->TimelineHelper->StopLoop();
}

void OverlapLoopSceneTimelineOnExecuterHelper::SampleParts(int frame) {
    _stepped->Sample(frame);
    bool isFirst = true;
    for (const SceneTask& task : _ownedSceneTimelineTask) {
        // Being in the pool marks a run as ended. Of those still going, the first in the list
        // shows the frame and the others are cancelled, so that only one scene is seen.
        if (std::ranges::find(*_sceneTimelineTaskPool, task) != _sceneTimelineTaskPool->end()) continue;
        if (std::exchange(isFirst, false)) {
            task->TimelineHelper->Sample(frame);
        } else {
            // The routine sees this at its next check, leaves its loop, clears the flag and
            // returns the task to its pool.
            task->IsCanceled = true;
            task->TimelineHelper->Stop();
        }
    }
    if (isFirst) SpawnAndPushSceneTimeline(0);
}

void OverlapLoopSceneTimelineOnExecuterHelper::ForceStopInEditor() {
    if (!IsPlaying() && !IsPaused()) return;
    Stop();
    for (const SceneTask& task : _ownedSceneTimelineTask) {
        task->TimelineHelper->Stop();
        task->IsCanceled = true;
    }
}

}  // namespace Kyrra
