#pragma once

// A level with a battle in it, and bodies of the sample game, which write down what is asked of them.

#include "app/Classes.h"
#include "async/composable/CoroutineExecuter.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/model/headless/BattleContent.h"
#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/stage/BattleActors.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/render/Rig.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "sequencer/PlainArt.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::SkillBattleCommandResult;

class BattleStage : public Referable,
                    public ILevelStage,
                    public BattleActors,
                    public IBattle,
                    public IBattlePlayer,
                    public IBattleUI,
                    public IStoneBoard,
                    public IFloatingTexts {
public:
    TestApp app;
    std::string trace;
    BattleScenery scenery;
    BattleModel::BattleContent content{"content"};
    Dravel::CoroutineExecuter executer;  // the battle's

    BattleStage() {
        auto& assets = app.Part<Assets>();
        assets.AddSource(std::make_shared<FolderSource>("content"));
        assets.AddSource(std::make_shared<Kyrra::PlainArt>());
        OpenProject(app, Tavrin::Omber::RegisterGame);
        IBattle::SetCurrent(this);
        ILevelStage::SetCurrent(this);
        scenery.Ui = this;
        scenery.FloatingTexts = this;
    }

    // Some body of the game; with another name, only its battler.
    BattleCharacterView& Add(const std::string& id, const std::string& body) {
        auto asset = std::make_shared<BattleCharacterAsset>();
        asset->name = id;
        asset->character = content.Authored(id).Clone();
        asset->prefab = app.Part<Assets>().Load<Template>("bodies/" + body);
        auto& view = dynamic_cast<BattleCharacterView&>(CreateBattler(asset, nullptr));
        view.IntoQuest(false);
        view.IntoBattle();
        (view.IsEnemy() ? _enemies : _friends).push_back(&view);
        return view;
    }
    BattleCharacterView& Add(const std::string& id) { return Add(id, id); }

    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            app.Frames(1);
            executer.Update();
        }
    }
    // How many frames it takes, at most so many.
    int FramesUntil(const std::function<bool()>& holds, int most = 600) {
        int frames = 0;
        for (; frames < most && !holds(); ++frames) Frames(1);
        return frames;
    }
    void Perform(BattleCharacterView& caster, const std::string& skill, BattleCharacterView& target) {
        auto result = std::make_shared<SkillBattleCommandResult>();
        result->Caster = caster.getModel();
        result->SkillID = skill;
        result->TargetsDetail = {{target.getModel()}, {caster.getModel()}};
        executer.Run(caster.PerformSkillCoroutine(result));
    }
    static const std::string& Pose(const BattleCharacterView& view) {
        return view.currentSkeleton()->LastPose().animation;
    }

    BattleActors& Actors() override { return *this; }
    IStageScenery& Scenery() override { return scenery; }
    IBattleCharacterView* GetSummonEnemy(std::string_view) override { return nullptr; }
    IBattleCharacterView& CreateSummonSlot() override { throw Exception("nobody is summoned"); }

    IBattleCharacterView* ViewFromModel(const BattleModel::IBattleCharacter& model) const override {
        return TargetableFromModel(&model);
    }
    IBattlePlayer& Player() override { return *this; }
    BattleModel::BattleManager& Model() override { throw Exception("there is no battle"); }
    void SetAssignedTarget(IBattleCharacterView& target) override { trace += "target " + NameOf(target) + " "; }
    void ClickingOnTarget() override {}
    void EnqueueFriendAction(const BattleModel::StoneEraseData&) override {}
    void AIDecideFriendAction() override {}
    bool IsAssistantSkillCurrentNeedStoneSelection(int) override { return false; }
    bool IsCurrentSelectedStoneActionValid() override { return false; }
    void CastAssistantSkill(int) override {}
    void StartAssistantStonSelection(int) override {}
    void SetDeadEnemyToSummonSlot(BattleModel::BattleCharacter& enemy) override {
        trace += "free " + enemy.AssetId() + " ";
    }

    void SwitchUI(ILevelPhase*) override {}
    void StartUIFunction() override {}
    void SetClickable(bool) override {}
    void SetActive(bool) override {}
    IStoneBoard& Board() override { return *this; }
    void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction>, int) override {}
    void EndAssistantSelect(int) override {}
    void SetBattleTurnText(const std::string&) override {}
    void DropCurtain() override {}
    void LiftCurtain() override {}

    bool IsPanelExists() const override { return false; }
    std::shared_ptr<BattleModel::StonePanel> Panel() const override { return nullptr; }
    void SetPanel(std::shared_ptr<BattleModel::StonePanel>) override {}
    void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic>) override {}
    BattleModel::IStonePanelController& Controller() override { throw Exception("there is no board"); }
    void SetTombs(BattleModel::StoneType type, bool dead) override {
        trace += (dead ? "tombs " : "stones ") + BattleModel::NameOf(type) + " ";
    }

    void ShowHP(const IBattleCharacterView& battler, const Vector3&, int hpChange) override {
        trace += NameOf(battler) + " " + std::to_string(hpChange) + " ";
    }
    void ShowArmor(const IBattleCharacterView& battler, const Vector3&, int armorChange, bool) override {
        trace += NameOf(battler) + " " + std::to_string(armorChange) + " armour ";
    }
    void ShowDamageWithArmor(const IBattleCharacterView& battler, const Vector3& place, int hpChange, int armorChange,
                             bool isBreakArmor) override {
        ShowHP(battler, place, hpChange);
        ShowArmor(battler, place, armorChange, isBreakArmor);
    }

private:
    static const std::string& NameOf(const IBattleCharacterView& view) { return view.BodyObject().Name(); }
};

}  // namespace GamePlay
