#include <gtest/gtest.h>

#include <map>

#include "battle/model/core/BattleCharacter.h"
#include "battle/view/scheduler/SkillSequenceScheduler.h"
#include "engine/core/Error.h"
#include "engine/text/Format.h"

namespace {

using namespace BattleModel;
using Engine::Format;
using Kyrra::SkillControlTime;

// Writes down when what is shown. Outcomes are heals of a number that tells them apart.
class Scheduling : public testing::Test, public SkillSequenceScheduler::IStage {
protected:
    struct Marks {
        float start, end, length;
        std::vector<Kyrra::EventMeta> hits;
        bool moves = false;
        float interval = 0;
    };

    static BattlerPtr Battler(const char* name) {
        auto battler = std::make_shared<EnemyCharacter>();
        battler->SetAssetId(name);
        return battler;
    }
    static ResultPtr<TransitionResult> Outcome(std::string key, int number) {
        auto heal = std::make_shared<HealTransitionResult>();
        heal->UniqueKey = std::move(key);
        heal->LifeChange = number;
        return heal;
    }
    void Add(const BattlerPtr& caster, const std::vector<BattlerPtr>& targets, const Marks& marks,
             std::vector<ResultPtr<TransitionResult>> outcomes = {}) {
        auto skill = std::make_shared<SkillBattleCommandResult>();
        skill->Caster = caster;
        skill->SkillID = std::to_string(++skills);
        skill->TargetsDetail = {targets};
        skill->GenerateTransitionTable(std::move(outcomes));
        auto time = std::make_shared<SkillControlTime>();
        time->startTime = marks.start;
        time->endTime = marks.end;
        time->LengthTime = marks.length;
        time->needMoveAfterAction = marks.moves;
        time->TimelineMetaList.push_back({marks.hits, 0, marks.interval});
        const int count = static_cast<int>(targets.size());
        time->RefreshViewActionTimes({&count, 1});
        times[skill.get()] = time;
        scheduler.AddCommandResult(skill);
    }
    // In steps of 1/100 s, until everything is shown.
    std::string Play() {
        for (now = 0; !scheduler.IsCleared() && now < 10;) {
            now += 0.01f;
            scheduler.Update(0.01f);
        }
        return std::exchange(film, "");
    }
    void Write(const std::string& what) { film += Format("{0:0.0} {1}; ", now, what); }

    std::shared_ptr<const SkillControlTime> GetSkillControlTime(const SkillBattleCommandResult& skill) override {
        return times.at(&skill);
    }
    void PlaySkillSequence(const SkillSequenceScheduler::Skill& skill, float offset) override {
        Write(skill->Caster->AssetId() + (offset > 0 ? Format(" from {0:0.0}", offset) : ""));
        if (isBroken) throw Engine::Exception("no sequence");
    }
    void Display(const TransitionResult& result) override {
        const auto* heal = dynamic_cast<const HealTransitionResult*>(&result);
        Write(heal ? std::to_string(heal->LifeChange) : "death");
        if (isBroken) throw Engine::Exception("no body");
    }

    const BattlerPtr a = Battler("a"), b = Battler("b"), c = Battler("c");
    std::map<const SkillBattleCommandResult*, std::shared_ptr<const SkillControlTime>> times;
    int skills = 0;
    float now = 0;
    std::string film;
    bool isBroken = false;
    SkillSequenceScheduler scheduler{*this};
};

TEST_F(Scheduling, ShowsEachOutcomeAtItsMark) {
    const Marks marks{0.1f, 1.5f, 2, {{"blow", 0.5f}, {"cut", 1}}, false, 0.1f};
    Add(a, {b, c}, marks,
        {Outcome("cut_1", 4), Outcome("blow_0", 1), Outcome("blow_1", 2), Outcome("cut_0", 3), Outcome("blow_late", 5),
         Outcome("other", 6)});
    // What has no mark of its own comes with the last one that begins like it, or when the action ends.
    EXPECT_EQ(Play(), "0.0 a; 0.5 1; 0.6 2; 0.6 5; 1.0 3; 1.1 4; 1.5 6; ");
    EXPECT_NEAR(now, 2, 0.05f) << "until the sequence has run out";
}

TEST_F(Scheduling, BeginsEachSkillWhenItsCasterIsReady) {
    const Marks still{0.3f, 1, 1.4f, {}}, moving{0.3f, 1, 1.4f, {}, true};
    const struct {
        const char* what;
        BattlerPtr caster;
        std::vector<BattlerPtr> targets;
        Marks former, latter;
        const char* film;
    } cases[] = {
        {"another one acts when the first has", c, {b}, still, still, "0.0 a; 0.7 c; "},
        {"without coming, who is there", a, {b}, still, still, "0.0 a; 1.0 a from 0.3; "},
        {"nor if he has to move for the same", a, {b}, moving, moving, "0.0 a; 1.0 a from 0.3; "},
        {"he goes to others", a, {c}, moving, moving, "0.0 a; 1.0 a; "},
        {"he returns first", a, {b}, moving, still, "0.0 a; 1.4 a from 0.3; "},
        {"he leaves", a, {b}, still, moving, "0.0 a; 1.0 a; "},
        {"who was hit recovers", b, {c}, still, still, "0.0 a; 1.2 b; "},
        {"who is aimed at has come home", c, {a}, still, still, "0.0 a; 1.1 c; "},
    };
    for (const auto& each : cases) {
        Add(a, {b}, each.former);
        Add(each.caster, each.targets, each.latter);
        EXPECT_EQ(Play(), each.film) << each.what;
    }
    // The last blow counts, not the end of the action.
    Add(a, {b}, {0, 1.5f, 2, {{"blow", 1.2f}}});
    Add(b, {c}, {0.3f, 1, 1, {}});
    EXPECT_EQ(Play(), "0.0 a; 1.4 b; ");
}

TEST_F(Scheduling, ShowsWhatNoSkillDidBetweenSkills) {
    auto list = std::make_shared<TurnEndTransitionResult>();
    list->Results = {Outcome("", 1), Outcome("", 2)};
    scheduler.AddCommandResult(list);
    scheduler.AddCommandResult(nullptr);
    scheduler.Update(0.01f);
    EXPECT_EQ(std::exchange(film, ""), "0.0 1; 0.0 2; ");
    EXPECT_TRUE(scheduler.IsCleared()) << "in the same step";

    const auto death = std::make_shared<DieTransitionResult>();
    death->Target = a;
    Add(a, {b}, {0, 1, 1.5f, {{"blow", 0.5f}}}, {Outcome("blow_0", 1)});
    scheduler.AddCommandResult(death);
    scheduler.AddCommandResult(Outcome("", 2));
    EXPECT_EQ(Play(), "0.0 a; 0.5 1; 1.0 2; 1.5 death; ") << "who dies of his own skill ends it first";
}

TEST_F(Scheduling, GoesOnWhateverBreaks) {
    isBroken = true;
    Add(a, {b}, {0, 1, 1, {{"blow", 0.5f}}}, {Outcome("blow_0", 1), Outcome("blow_0", 2)});
    Add(c, {b}, {0, 0, 0, {}}, {Outcome("", 3)});
    EXPECT_EQ(Play(), "0.0 a; 0.5 1; 0.5 2; 1.0 c; 1.0 3; ");
}

}  // namespace
