/*
 * Measures playing skills, and copying one. MakeSkill builds a skill of nine timelines, each with
 * a track for the movement and a track for the other events. The first benchmark updates 50
 * playing skills through their helpers, against calling the move events directly; the second
 * copies a skill, against parsing it from JSON.
 */
#include "Ratio.h"
#include "engine/data/Json.h"
#include "engine/testing/TestApp.h"
#include "sequencer/Sequencer.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/MarkerEvents.h"
#include "sequencer/players/PlayTimelineHelper.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

using namespace Kyrra;

namespace {

// Nine bodies, each of which moves along a path and has four events more.
SharedTimelines MakeSkill() {
    auto timelines = std::make_shared<TimelineList>();
    for (int i = 0; i < 9; ++i) {
        KTimeline& timeline = *timelines->items.emplace_back(KAbstractOwnerTimeline::Create());
        auto& slots = *timeline.AsOwnerTimeline();
        for (int slot = 0; slot < 2; ++slot) slots.TargetList()[slot]->SetType(AbstractOwnerType::WorldOrdination);
        auto end = std::make_shared<VirtualTarget>(AbstractOwnerType::WorldOrdination);
        end->SetPosition({5, 2, 0});
        slots.AddTarget(end);
        KMoveAlongPathEvent move;
        move.impl.samplePath = BezierCurve::UnitCurve();
        // Counts from 0: the target added above comes after the two whose type was set.
        move.impl.endTargetIndex = 2;
        // So long that the movement doesn't end while it is measured.
        move.SetFrameRange({0, 1'000'000});
        // Has to be the first track, with the move as its first event, because timeline_frame
        // finds the move at these places.
        KTrack& moves = KObjectExtension::Add(timeline, Box<KTrack>(KControlCharacterTrack()));
        KObjectExtension::Add(moves, Box<KEvent>(move));
        KTrack& others = KObjectExtension::Add(timeline, Box<KTrack>(KTrack()));
        KPlayViewActionEvent blow;
        blow.uniqueKey = "hit";
        for (const auto& event : {Box<KEvent>(KSkillStartTimeEvent()), Box<KEvent>(blow),
                                  Box<KEvent>(KSFXTriggerEvent()), Box<KEvent>(KSkillEndTimeEvent())}) {
            KObjectExtension::Add(others, event);
        }
    }
    return timelines;
}

}  // namespace

// A frame of 50 skills that move nine bodies each, against these events' own work.
RATIO(timeline_frame) {
    Engine::TestApp app(RegisterSequencer);
    std::vector<std::unique_ptr<IPlayTimelineHelper>> players;
    std::vector<KEvent*> moves;
    for (int i = 0; i < 50; ++i) {
        const SharedTimelines skill = MakeSkill();
        for (const auto& timeline : skill->items) {
            timeline->UpdateChildIds(true);
            moves.push_back(timeline->GetTracks()[0]->GetEvent(0));
        }
        players.push_back(PlayTimelineHelper::CreateTimelineHelper(skill, {}, false, 1e6f));
        players.back()->Play(0);
        // Starts the skill and takes it one second in, so that the measured updates fall into
        // running timelines and not on their start.
        players.back()->Update(1);
    }
    int frame = 0;
    return CostRatio(
        [&] {
            for (const auto& player : players) player->Update(1.0f / 60);
        },
        [&] {
            // Goes on from call to call, so the 450 moves get a new time in each round, as they do
            // in the players.
            ++frame;
            for (KEvent* move : moves) move->OnUpdateEvent(frame, ToSeconds(frame));
        });
}

// The copy that every skill begins with, against reading its timelines from JSON.
RATIO(timeline_copy) {
    Engine::TestApp app(RegisterSequencer);
    const SharedTimelines skill = MakeSkill();
    const std::string text = Engine::ToJson(*skill).ToText();
    // Copies the list itself, not the shared pointer to it. The text was made before, so the other
    // side only parses and builds.
    return CostRatio([&] { Keep(TimelineList(*skill)); },
                     [&] { Keep(Engine::FromJson<TimelineList>(Engine::Json::Parse(text))); });
}
