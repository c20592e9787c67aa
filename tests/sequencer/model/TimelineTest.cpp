// How time passes over events, and how the tree of a sequence is kept.

#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "sequencer/Recording.h"

namespace Kyrra {
namespace {

// Steps a timeline by hand, without a player, and reads what its recording events wrote. They tell
// the frame and the seconds counted from their own beginning, at 60 frames a second.
class Timeline : public testing::Test {
protected:
    // Events as (name, first frame, end).
    struct Row {
        std::string name;
        int start, end;
    };
    KTrack& Fill(const std::vector<Row>& rows) {
        KTrack& track = KObjectExtension::Add(timeline, Box<KTrack>(KTrack()));
        for (const Row& row : rows) {
            KObjectExtension::Add(track, Box<KEvent>(RecordingEvent(trace, row.name, row.start, row.end)));
        }
        // The owner comes last but can't be left out, as a timeline without one steps nothing.
        timeline.SetOwner(&app.Create("body")->Transform());
        return track;
    }
    // Steps to a frame and tells what happened.
    std::string To(int frame) {
        const float time = ToSeconds(frame);
        // The time of the step before goes along with the new one, and the two together tell which
        // events were crossed and in which direction.
        timeline.UpdateTracks(frame, time, std::exchange(_last, time));
        return Taken(trace);
    }

    TestApp app;
    // Declared before the timeline, so that it outlives the events that write to it.
    std::string trace;
    KTimeline timeline;

private:
    float _last = 0;
};

TEST_F(Timeline, EventsHearWhatTimeDoes) {
    Fill({{"a", 0, 30}, {"b", 30, 60}});
    EXPECT_EQ(To(6), "a trigger, a 6/0.10");
    EXPECT_EQ(To(12), "a 12/0.20");
    // An event runs at its first frame, and is over at its end.
    EXPECT_EQ(To(30), "a 30/0.50, a finish, b trigger, b 0/0.00");
    // The event is 60 frames long at most by its end at 60, so frame 90 gives it its own last
    // frame, 30, and then finishes it.
    EXPECT_EQ(To(90), "b 30/0.50, b finish");
    EXPECT_EQ(To(120), "");
    // Backwards, the last one comes first.
    EXPECT_EQ(To(40), "b back in, b 10/0.17");
    // On the way back an event is first taken to its frame 0 and then left, and the one before it
    // is entered again.
    EXPECT_EQ(To(10), "b 0/0.00, b back out, a back in, a 10/0.17");
    // All at once.
    EXPECT_EQ(To(100), "a 30/0.50, a finish, b trigger, b 30/0.50, b finish");
    timeline.SetOwner(nullptr);
    EXPECT_EQ(To(0), "") << "nothing happens without a body";
}

TEST_F(Timeline, MeetsEventsWhereTheyAreNow) {
    KTrack& track = Fill({{"a", 60, 90}});
    EXPECT_EQ(To(6) + To(12), "");
    // Events may be moved or added between steps, as their ranges are read anew at each one. Moved
    // to 20, the event begins at the next step.
    track.GetEvent(0)->SetFrameRange({20, 40});
    EXPECT_EQ(To(20), "a trigger, a 0/0.00");
    // The event now covers 0 to 20. The last step was at 20 already, so no later step crosses it,
    // and it isn't finished either.
    track.GetEvent(0)->Shift(-20);
    EXPECT_EQ(To(21) + To(22), "") << "it is over";
    KObjectExtension::Add(track, Box<KEvent>(RecordingEvent(trace, "b", 24, 26)));
    EXPECT_EQ(To(24), "b trigger, b 0/0.00");
}

TEST_F(Timeline, WhatAnEventThrowsEndsThatEventsPartAlone) {
    struct Thrower : KEvent {
        void OnUpdateEvent(int, float) override { throw Exception("too hot"); }
    };
    KTrack& track = Fill({{"a", 0, 30}});
    Thrower thrower;
    thrower.SetFrameRange({0, 30});
    // It is put before the other event and covers the same frames, so each step meets the throwing
    // one first and has to go on to the next.
    KObjectExtension::Insert(track, 0, Box<KEvent>(thrower));
    EXPECT_EQ(To(6), "a trigger, a 6/0.10");
    EXPECT_EQ(To(12), "a 12/0.20");
    const auto errors = app.Logged(LogLevel::Error);
    // This has to hold before the first error can be looked at below.
    ASSERT_EQ(errors.size(), 1u) << "said once, however often it happens";
    EXPECT_NE(errors[0].find("too hot"), std::string::npos);
}

TEST_F(Timeline, LengthFollowsEventsOrTheAuthor) {
    EXPECT_EQ(timeline.Length(), 1) << "an empty one lasts a frame";
    KTrack& track = Fill({{"b", 30, 90}, {"a", 0, 30}});
    EXPECT_EQ(track.GetEvent(0)->Start(), 0) << "sorted by their beginnings";
    // Ids follow the sorted places, not the order in which events were added.
    EXPECT_EQ(track.GetEvent(1)->GetId(), 1);
    EXPECT_EQ(timeline.Length(), 90);
    track.GetEvent(1)->SetEnd(120);
    EXPECT_EQ(timeline.Length(), 120);
    track.GetEvent(1)->SetEnd(60);
    EXPECT_EQ(timeline.Length(), 60);
    // From here on the length is the timeline's own and no longer the last event's end. Its
    // default is 10 seconds, or 600 frames.
    timeline.ExecuterType = ExecuterDispatch::Character;
    EXPECT_EQ(timeline.LengthTime(), 10);

    EXPECT_TRUE(track.CanAddAt(30));
    // Frame 30 is the border between the two events, but 31 lies within the second, which covers
    // 30 to 60.
    EXPECT_FALSE(track.CanAddAt(31));
    EXPECT_EQ(track.GetValidRange(*track.GetEvent(0)).ToString(), "[0; 30]");
    // An event can grow from the end of its neighbour to the end of the timeline, here 600.
    EXPECT_EQ(track.GetEvent(1)->GetMaxFrameRange().ToString(), "[30; 600]");
}

TEST_F(Timeline, ACopyStandsForItself) {
    KTrack& track = Fill({{"a", 0, 30}});
    timeline.Init();
    Taken(trace);
    KTimeline copy = timeline;
    // A copy takes the events along but neither the owner nor the readiness, so it has to be set
    // up for itself.
    EXPECT_FALSE(copy.IsInit());
    EXPECT_EQ(copy.Owner(), nullptr);
    copy.GetTracks()[0]->GetEvent(0)->Shift(10);
    EXPECT_EQ(track.GetEvent(0)->Start(), 0);

    KSequence& sequence = KSequence::CreateSequence();
    EXPECT_TRUE(sequence.IsEmpty());
    EXPECT_EQ(sequence.Length(), 0);
    KObjectExtension::Add(sequence, Box<KTimeline>(timeline));
    // Adding the timeline links the whole tree upwards, so that even a track finds its sequence.
    EXPECT_EQ(sequence.Childs()[0]->GetTracks()[0]->Sequence(), &sequence);
    EXPECT_EQ(sequence.Length(), 30);

    KSequenceAsset asset;
    sequence.SaveToAsset(asset);
    KSequence& other = KSequence::CreateSequence();
    other.LoadFromAsset(asset);
    // Loading shares the timelines and doesn't copy them, so a change made through one sequence
    // shows in the other. Clearing a sequence drops just its own list.
    EXPECT_EQ(other.Childs()[0].Get(), sequence.Childs()[0].Get()) << "both hold the asset's timelines";
    other.ClearSequenceContent();
    EXPECT_EQ(asset.timelines->items.size(), 1u) << "the asset keeps its own";
}

TEST_F(Timeline, BodiesOfOneTemplateHaveTimelinesOfTheirOwn) {
    auto* source = app.Create("body");
    KObjectExtension::Add(KSequence::CreateSequence(source), Box<KTimeline>(timeline));
    auto* copy = Instantiate(source);
    const auto& childs = copy->Get<KSequence>()->Childs();
    ASSERT_EQ(childs.size(), 1u);
    EXPECT_NE(childs[0].Get(), source->Get<KSequence>()->Childs()[0].Get());
    // Unlike loading from an asset, instantiating a body copies the timelines, and the copies must
    // point to the new sequence as their parent and not to the template's.
    EXPECT_EQ(childs[0]->Parent(), copy->Get<KSequence>());
}

TEST(FrameRanges, CompareByFrames) {
    const FrameRange range(10, 20);
    EXPECT_EQ(range, FrameRange(10, 20));
    EXPECT_EQ((range + 5).ToString(), "[15; 25]");
    EXPECT_EQ(range.Cull(30), 20);
    using enum FrameRangeOverlap;
    // The names are told from the side of the range 10 to 20: it contains the end of 5 to 15, and
    // is itself contained in 5 to 25.
    for (const auto& [start, end, overlap] : {std::tuple{0, 5, MissOnLeft},
                                              {5, 15, ContainsEnd},
                                              {5, 25, IsContained},
                                              {12, 15, ContainsFull},
                                              {15, 25, ContainsStart},
                                              {21, 25, MissOnRight}}) {
        EXPECT_EQ(range.GetOverlap({start, end}), overlap) << start;
    }
}

}  // namespace
}  // namespace Kyrra
