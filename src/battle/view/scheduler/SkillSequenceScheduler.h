#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "battle/model/core/SkillBattleCommandResult.h"
#include "sequencer/players/SkillTiming.h"

// Tells the battle as a film. What the rules decided at once is put in time here: each skill begins when its caster is
// free and has recovered from the last blow, and each outcome is shown when its mark in the skill's sequence is
// reached.
class SkillSequenceScheduler {
public:
    // How long one who was hit waits before he acts himself.
    static constexpr float TIME_FIX = 0.2f;

    using Skill = std::shared_ptr<BattleModel::SkillBattleCommandResult>;

    // Shows what is due. What it throws is logged, and the film goes on.
    class IStage {
    public:
        // Never none. A skill that nobody can perform takes no time.
        virtual std::shared_ptr<const Kyrra::SkillControlTime> GetSkillControlTime(
            const BattleModel::SkillBattleCommandResult& skill) = 0;
        // From this second of the skill's sequence on.
        virtual void PlaySkillSequence(const Skill& skill, float startOffset) = 0;
        virtual void Display(const BattleModel::TransitionResult& result) = 0;

    protected:
        ~IStage() = default;
    };

    explicit SkillSequenceScheduler(IStage& stage) : _stage(stage) {}

    // Everything has been shown, and all sequences have run out.
    bool IsCleared() const { return _allGroups.empty(); }
    // In the order in which things happened.
    void AddCommandResult(const BattleModel::ResultPtr<BattleModel::IBattleCommandResult>& result);
    // Once a frame. The clock stands while there is nothing to show.
    void Update(float delta);

private:
    // A skill with its outcomes; or outcomes without a skill, which came while nothing else was shown.
    struct ViewActionGroup {
        Skill skill;
        std::shared_ptr<const Kyrra::SkillControlTime> controlTime;
        float groupStartTime = 0;      // where the sequence's own time 0 lies
        float skillPerformOffset = 0;  // the second of the sequence that it begins with
        float groupOverTime = 0;
        std::vector<Kyrra::ViewActionTime> viewActions;  // to be shown, by their times

        float TriggerTime() const { return groupStartTime + skillPerformOffset; }
        bool IsOver(float now) const { return viewActions.empty() && now >= groupOverTime; }
    };

    void AddSkill(Skill skill);
    void AddLoose(const BattleModel::ResultPtr<BattleModel::TransitionResult>& result);
    static float CalculateSkillStartTime(const ViewActionGroup& previous, ViewActionGroup& next);
    static void FillViewActions(ViewActionGroup& group);
    void ShowDue(ViewActionGroup& group);

    IStage& _stage;
    std::vector<ViewActionGroup> _allGroups;
    float _currentTime = 0;
    std::size_t _skillPerformIndex = 0;  // the next to begin
    std::size_t _displayIndex = 0;       // the first that isn't over
};
