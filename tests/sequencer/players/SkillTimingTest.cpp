#include <gtest/gtest.h>

#include "sequencer/Stage.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/MarkerEvents.h"

namespace Kyrra {
namespace {

class SkillTiming : public testing::Test {
protected:
    std::shared_ptr<const SkillControlTime> Time(std::initializer_list<int> counts) {
        const std::vector<int> targets(counts);
        return KSequenceExtension::GetSkillControlTime(skill, targets);
    }
    // "key at seconds", one after another.
    static std::string Hits(const SkillControlTime& time) {
        std::string hits;
        for (const ViewActionTime& hit : time.GetViewActionTimes()) {
            hits += Format("{0} {1:0.0}; ", hit.keyAndIndex, hit.displayTime);
        }
        return hits;
    }

    Stage stage;
    Battler& caster = stage.AddBattler("caster", {});
    KSequence& skill = stage.AddSkill(caster, "skill");
};

TEST_F(SkillTiming, IsReadFromTheCastersMarks) {
    const auto blow = [](std::string key) { return [key](KPlayViewActionEvent& mark) { mark.uniqueKey = key; }; };
    Box<KTimeline> timeline = OwnerTimeline(AbstractOwnerType::SkillPerformer);
    timeline->ExecuterType = ExecuterDispatch::Character;
    timeline->SetLengthTime(2);
    timeline->AsOwnerTimeline()->AddTarget(std::make_shared<VirtualMultiTarget>(6, 1));
    timeline->AsOwnerTimeline()->SetTargetType(VirtualTargetType::MultiTarget);
    AddTrack(*timeline, KControlCharacterTrack(), At<KSkillStartTimeEvent>(30, 31), At<KSkillStartTimeEvent>(12, 13),
             At<KPlayViewActionEvent>(60, 61, blow("k")), At<KPlayViewActionEvent>(61, 62, blow("")),
             At<KSkillEndTimeEvent>(65, 66));
    KObjectExtension::Add(skill, std::move(timeline));
    const auto time = Time({9, 3});
    EXPECT_EQ(time->LengthTime, 2);
    EXPECT_EQ(time->StartFrame(), 12);
    EXPECT_FLOAT_EQ(time->endTime, 1.1f);
    EXPECT_EQ(Hits(*time), "k_0 1.0; k_1 1.1; k_2 1.2; ");
    EXPECT_FLOAT_EQ(time->LastHitTime(), 1.1f) << "within the action";
    EXPECT_FALSE(time->needMoveAfterAction);
    // Read once; other targets, other hits.
    EXPECT_EQ(Time({9, 1}), time);
    EXPECT_EQ(Hits(*time), "k_0 1.0; ");
    EXPECT_EQ(Hits(*Time({})), "");
}

TEST_F(SkillTiming, WithoutMarksAllOfItIsTheAction) {
    KObjectExtension::Add(skill, OwnerTimeline(AbstractOwnerType::GeneratedObject));
    AddTrack(*skill.Childs()[0], KTrack(), At<KEvent>(0, 90));
    const auto time = Time({1});
    EXPECT_EQ(time->startTime, 0);
    EXPECT_EQ(time->endTime, 1.5f);
    EXPECT_EQ(time->LastHitTime(), 1.5f);
}

TEST_F(SkillTiming, ACasterWhoComesOrGoesMoves) {
    for (const auto& [start, end, moves] : {std::tuple{0, 60, false}, {10, 60, true}, {0, 50, true}}) {
        skill.Get<GamePlay::BattleSkillView>()->controlTimeCache = nullptr;
        skill.ClearSequenceContent();
        Box<KTimeline> timeline = OwnerTimeline(AbstractOwnerType::SkillPerformer);
        AddTrack(*timeline, KControlCharacterTrack(), At<KSkillStartTimeEvent>(5, 6), At<KSkillEndTimeEvent>(59, 60),
                 At<KMoveAlongPathEvent>(start, end));
        KObjectExtension::Add(skill, std::move(timeline));
        EXPECT_EQ(Time({})->needMoveAfterAction, moves) << start << " " << end;
    }
}

}  // namespace
}  // namespace Kyrra
