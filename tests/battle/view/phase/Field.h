#pragma once

// A level with nothing but bodies that do as a test wants, and the bar, which writes down what it is told.

#include "app/Classes.h"
#include "async/executors/Executor.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/headless/BattleContent.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleLevel.h"
#include "engine/core/Error.h"
#include "engine/testing/TestApp.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::StoneType;

class Body : public DummyBattleCharacterView {
public:
    BattlerModel model;
    std::string* film = nullptr;
    bool isReady = true, endsSkills = true, breaks = false;
    bool isPerforming = false, isFallen = false;
    int shownTurns = 0;

    const BattlerModel& getModel() override { return model; }
    const BattlerModel& GetNewModel() override { return model; }
    bool IsEmpty() override { return model->IsViewlessPlaceholder(); }
    bool IsEnemy() const override { return !model->IsPVEFriend(); }
    bool IsVisible() const override { return true; }
    CharacterPhase ReadyForPhase() const override { return isReady ? CurrentPhase() : CharacterPhase::NONE; }
    bool IsActing() const override { return isPerforming; }
    bool IsDead() const override { return isFallen; }
    Tavrin::Tessel::Routine PerformSkillCoroutine(
        std::shared_ptr<BattleModel::SkillBattleCommandResult> result) override {
        *film += Name() + " " + result->SkillID + "; ";
        if (breaks) throw Exception("no rig");
        isPerforming = true;
        while (!endsSkills) co_yield Tavrin::Tessel::NextFrame;
        isPerforming = false;
    }
    void OnDamageUpdateView(int finalDamage, int, bool) override {
        *film += Name() + " -" + std::to_string(finalDamage) + "; ";
        if (breaks) throw Exception("no display");
    }
    void OnStateForceUpdateView(int, int, int turns) override { shownTurns = turns; }
    void OnDieUpdateView() override {
        *film += Name() + " falls; ";
        isFallen = true;
    }
    void OnReviveUpdateView(int) override {
        *film += Name() + " rises; ";
        isFallen = false;
    }
};

// Plays only when the test says so.
class Bar : public AutoPlayer {
public:
    std::string* film = nullptr;
    bool isOpen = false, isActive = true, areStonesClosed = false, hasCurtainFallen = false;
    IInGameTutorialUiView* lesson = nullptr;
    std::shared_ptr<BattleModel::AssistantStoneAction> pick;

    void OnUpdate() override {}
    void SetClickable(bool clickable) override {
        isOpen = clickable;
        *film += clickable ? "open; " : "closed; ";
    }
    void SetActive(bool active) override { isActive = active; }
    void SetSuppressingStonePanel(bool suppressed) override { areStonesClosed = suppressed; }
    bool HasCurtainFallen() const override { return hasCurtainFallen; }
    IInGameTutorialUiView* TutorialUi() override { return lesson; }
    void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> chosen, int) override {
        pick = std::move(chosen);
    }
};

class Field : public Referable, public IBattleLevel, public BattleActors {
public:
    TestApp app{[](Registry& registry) {
        Tavrin::Omber::RegisterGame(registry);
        registry.Add<Body>();
        registry.Add<Bar>();
    }};
    BattleModel::BattleContent content{"tests/battle/model/headless/content"};
    std::string film;
    std::shared_ptr<BattleData> data = std::make_shared<BattleData>();
    bool hasData = true;
    int gems = 0;
    Views &friends = _friends, &enemies = _enemies, &assistants = _assistants;
    struct : BattleScenery {
        int flashes = 0;
        void ShowFlashLight() override { ++flashes; }
    } scenery;
    Bar& bar = *app.Create("Bar")->AddComponent<Bar>();
    BattleManagerView& battle = *app.Create("Current Phase")->AddComponent<BattleManagerView>();
    bool isLeft = false;  // the battle has ended by itself

    Field() {
        SetCurrent(this);
        scenery.Ui = &bar;
        data->BattleRandom.Seed(1);
        data->GetPlayerGem = [this] { return gems; };
        battle.SetLevel(*this);
        bar.film = &film;
        battle.OnPhaseLeaved.Connect([this](ILevelPhase&) { isLeft = true; });
    }

    Body& Add(const std::string& id, Views& side) {
        auto& body = *app.Create(id)->AddComponent<Body>();
        body.film = &film;
        body.model = content.NewBattler(id);
        side.push_back(&body);
        if (&side == &friends) _friendCasters.push_back(&body);
        return body;
    }
    void Begin() {
        battle.Enter();
        _executor.Add(battle.BeforeProcessCoroutine());
        _executor.Resume(0);
        while (!_executor.Empty()) Frames(1);
        film.clear();
        _executor.Add(battle.ProcessCoroutine());
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            app.Frames(1);
            _executor.Resume(1 / 60.f);
        }
    }
    // What is shown until then; seconds at most.
    std::string Until(const std::function<bool()>& holds, float seconds = 30) {
        for (int i = 0; i < seconds * 60 && !holds(); ++i) Frames(1);
        EXPECT_TRUE(holds()) << film;
        return std::exchange(film, "");
    }
    bool IsOver() const { return _executor.Empty(); }

    BattleActors& Actors() override { return *this; }
    BattleScenery& Scenery() override { return scenery; }
    IBattleCharacterView* GetSummonEnemy(std::string_view assetName) override {
        Views summoned;
        return assetName == "fox" ? &Add("fox", summoned) : nullptr;
    }
    IBattleCharacterView& CreateSummonSlot() override {
        auto& place = *app.Create("SummonSlot")->AddComponent<Body>();
        place.film = &film;
        place.model = std::make_shared<BattleModel::SummonSlot>();
        return place;
    }
    const std::shared_ptr<BattleData>& PlayerBattleData() override {
        if (!hasData) throw Exception("the level has lost its data");
        return data;
    }
    void LevelEnd(Tavrin::Omber::LeaveQuestResult result) override { data->SetBattleResult(result); }

private:
    Tavrin::Tessel::Executor _executor;
};

}  // namespace GamePlay
