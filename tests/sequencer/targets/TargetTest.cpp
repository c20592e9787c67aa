// Whom the slots of a timeline stand for.

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/wire/Wire.h"
#include "sequencer/Stage.h"
#include "sequencer/targets/Surrogates.h"
#include "sequencer/targets/VirtualTargetAnchor.h"

namespace Kyrra {
namespace {

class Targets : public testing::Test {
protected:
    Targets() {
        skill.SetTargetViews({{Ref<ITargetable>(foes[0]), Ref<ITargetable>(foes[1]), Ref<ITargetable>(foes[2])}});
    }

    KAbstractOwnerTimeline& Add(Box<KTimeline> timeline) {
        return *KObjectExtension::Add(skill, std::move(timeline)).AsOwnerTimeline();
    }

    Stage stage;
    Battler& caster = stage.AddBattler("caster", {-3, 0, 0});
    Battler* foes[3] = {&stage.AddBattler("a", {2, 0, 0}), &stage.AddBattler("b", {4, 0, 0}),
                        &stage.AddBattler("c", {6, 0, 0})};
    KSequence& skill = stage.AddSkill(caster, "skill");
};

TEST_F(Targets, AreFoundByTheirKind) {
    stage.AddEffect("crust");
    stage.actors["Friend-1"] = &caster.Transform();
    for (Battler* foe : foes) stage.enemies.push_back(foe);
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer));
    VirtualTarget& slot = timeline.AddTarget();
    const auto body = [&](AbstractOwnerType type, auto&& set) {
        slot.SetType(type);
        set(slot);
        const Transform* found = slot.Body();
        return found ? found->Object().Path() : "nobody";
    };
    const auto nothing = [](VirtualTarget&) {};
    using enum AbstractOwnerType;
    EXPECT_EQ(body(SkillPerformer, nothing), "caster/Rig/skeleton");
    EXPECT_EQ(body(SkillTarget, [](auto& s) { s.SetSkillTargetIndex(7); }), "c/Rig/skeleton") << "the nearest one";
    EXPECT_EQ(slot.OriginalPosition(), Vector3(6, 0, 0));
    EXPECT_EQ(body(SkillTarget, [](auto& s) { s.SetIdentifierIndex(4); }), "nobody");
    EXPECT_EQ(stage.app.Logged(LogLevel::Warning).back(),
              "TargetIdentifier 4 of timeline caster.skill.Caster cannot find any target.");
    EXPECT_EQ(body(GeneratedObject, [](auto& s) { s.SetPrefabName("crust"); }), "GameObjectPool/crust");
    EXPECT_EQ(body(WorldOrdination, [](auto& s) { s.SetPosition({1, 2, 3}); }), "crust")
        << "what both kinds know stays";
    EXPECT_EQ(slot.Body()->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(body(CutsceneActor, [](auto& s) { s.SetTagName("Friend-1"); }), "caster/Rig/skeleton");
    EXPECT_EQ(body(GroupArea,
                   [](auto& s) {
                       s.Field().SkillTargetIndex() = 1;
                       s.Field().Rate() = 1;
                   }),
              "Group Area");
    EXPECT_EQ(slot.Body()->Position(), Vector3(6, 0, 100)) << "the right edge of the other side";
    EXPECT_THROW(AbstractOwner::Create(static_cast<AbstractOwnerType>(3), nullptr), Exception);
}

TEST_F(Targets, PointsFollowTheWorld) {
    auto* eye = stage.app.Create("Camera");
    eye->SetTag("MainCamera");
    const Camera& camera = *eye->AddComponent<Camera>();
    VirtualTarget& slot = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer)).AddTarget();
    slot.ApplyPositionFromWorldPoint({1, 2, 3});
    EXPECT_EQ(slot.Position(), Vector3()) << "a body is where it is";
    for (const auto type : {AbstractOwnerType::WorldOrdination, AbstractOwnerType::ScreenOrdination}) {
        slot.SetType(type);
        slot.ApplyPositionFromWorldPoint({1, 2, 3});
        const Vector3 place = slot.Body()->Position();
        EXPECT_NEAR(place.x, 1, 0.001f);
        EXPECT_NEAR(place.y, 2, 0.001f);
    }
    EXPECT_NEAR(slot.Position().y, 0.5f + 2 / (2 * camera.halfHeight), 0.001f) << "of the screen";
}

TEST_F(Targets, OneBecomesManyAndOneAgain) {
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer, true));
    VirtualTarget& one = *timeline.TargetList()[2];
    one.SetIdentifierIndex(3);
    VirtualMultiTarget many(one);
    const auto alone = std::make_shared<VirtualTarget>(many);
    EXPECT_EQ(many.IdentifierIndex() + alone->IdentifierIndex(), 6);
    EXPECT_EQ(alone->Type(), AbstractOwnerType::SkillTarget);
    EXPECT_EQ(many.Parent(), &timeline);
    EXPECT_EQ(alone->Parent(), &timeline);
}

TEST_F(Targets, ARecordTakesNoSlotsFromItsTimeline) {
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer));
    const Box<KTimeline> back = KTimelineSurrogate::Of(timeline)->Convert();
    ASSERT_EQ(back->AsOwnerTimeline()->TargetList(), timeline.TargetList());
    EXPECT_EQ(timeline.TargetList()[0]->Parent(), &timeline);

    const auto stored = WriteWire(KTimelineSurrogate::Of(timeline));
    const Box<KTimeline> read = ReadWire<Box<KTimelineSurrogate>>(stored)->Convert();
    EXPECT_EQ(read->AsOwnerTimeline()->TargetList().at(0)->Parent(), nullptr) << "before it is made ready";
}

TEST_F(Targets, WhatWasMadeForATimelineGoesWithIt) {
    stage.AddEffect("crust");
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::GeneratedObject));
    timeline.TargetList()[1]->SetPrefabName("crust");
    timeline.Init();
    const Ref<SceneObject> crust = &timeline.Owner()->Object();
    timeline.Stop();
    ASSERT_TRUE(crust);
    timeline.Init();
    EXPECT_EQ(crust, &timeline.Owner()->Object()) << "used again";
    skill.ClearSequenceContent();
    EXPECT_FALSE(crust) << "dropped without a stop";
}

TEST_F(Targets, AnchorsArePlacesAtABody) {
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer, true));
    Transform* body = timeline.GetBody(2);
    const auto place = [&](VirtualTargetAnchor anchor) {
        return anchor.GetAnchorPosition(*anchor.ResolveTarget(&timeline));
    };
    EXPECT_EQ(place({.tarIndex = 9}), Vector3(2, 0, 0)) << "the last slot";
    EXPECT_EQ(place({.tarIndex = -1, .offset = {1, 2, 3}}), Vector3(1, 2, 3));
    EXPECT_EQ(place({.tarIndex = 2, .part = "HitClose"}), Vector3(3, 0, 0));
    body->SetLocalPosition({0, 1, 0});
    EXPECT_EQ(place({.tarIndex = 2}), Vector3(2, 0, 0)) << "where it belongs";
    EXPECT_EQ(place({.tarIndex = 2, .realtime = true}), Vector3(2, 1, 0)) << "where it is";
    foes[0]->Transform().SetLocalEulerAngles({0, 180, 0});
    EXPECT_NEAR(place({.tarIndex = 2, .offset = {1, 0, 1}}).z, 1, 0.001f)
        << "a turned body keeps what is behind it behind";
    EXPECT_EQ(place({.tarIndex = 2, .offset = {1, 0, 1}, .worldOffset = true}), Vector3(3, 0, 1));
    foes[0]->Transform().SetLocalEulerAngles({0, 179.9f, 0});
    EXPECT_NEAR(place({.tarIndex = 2, .offset = {1, 0, 1}}).z, -1, 0.01f);
}

TEST_F(Targets, PartsAreNamedByTheirObjects) {
    auto* body = stage.app.Create("body");
    stage.app.Create(" Head ", body);
    auto& parts = *body->AddComponent<TargetablePartCollector>();
    EXPECT_NE(parts.GetTargetedPart(TargetablePart::Head), nullptr);
    EXPECT_EQ(parts.GetTargetedPart(TargetablePart::Ground), nullptr);
    EXPECT_EQ(stage.app.Logged(LogLevel::Error).back(), "Targetable part Ground not found under object body");
}

// A timeline that plays once for each target, each six frames later.
TEST_F(Targets, EachTargetHasAShadowOfTheTimeline) {
    const struct {
        bool chained, fromCaster;
        std::string events;
    } rows[] = {{false, false, "caster hits a at 0, caster hits b at 6, caster hits c at 12"},
                {true, false, "a hits b at 0, b hits c at 6"},
                {true, true, "caster hits a at 0, a hits b at 6, b hits c at 12"}};
    for (const auto& row : rows) {
        skill.ClearSequenceContent();
        KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillTarget));
        auto multi = std::make_shared<VirtualMultiTarget>(6, 0);
        multi->SetIsChained(row.chained);
        multi->SetIsChainFromCaster(row.fromCaster);
        timeline.AddTarget(multi);
        timeline.SetTargetType(VirtualTargetType::MultiTarget);
        AddTrack(timeline, KTrack(), At<KEvent>(0, 30));
        timeline.Init();
        std::string events;
        for (const auto& shadow : timeline.Shadows()) {
            const KAbstractOwnerTimeline& one = *shadow->AsOwnerTimeline();
            EXPECT_TRUE(one.IsInit());
            EXPECT_EQ(one.Owner(), one.GetBody(2));
            const auto name = [&](int slot) { return one.TargetList()[slot]->OriginalBody()->Name(); };
            events += (events.empty() ? "" : ", ") + name(0) + " hits " + name(2) + " at " +
                      std::to_string(one.GetTracks()[0]->GetEvent(0)->Start());
        }
        EXPECT_EQ(events, row.events);
        EXPECT_EQ(timeline.Length(), row.chained && !row.fromCaster ? 36 : 42);
        skill.Object().SetActive(false);
        EXPECT_FALSE(timeline.Shadows().empty()) << "one that plays may have done it";
        skill.Object().SetActive(true);
        timeline.Stop();
        EXPECT_TRUE(timeline.Shadows().empty());
    }
}

TEST_F(Targets, ATalkHasNoShadows) {
    Destroy(skill.Get<GamePlay::BattleSkillView>());
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer));
    timeline.AddTarget(std::make_shared<VirtualMultiTarget>(6, 0));
    timeline.SetTargetType(VirtualTargetType::MultiTarget);
    timeline.Init();
    EXPECT_TRUE(timeline.IsCutscene());
    EXPECT_TRUE(timeline.IsInit());
    EXPECT_TRUE(timeline.Shadows().empty());
}

TEST_F(Targets, SlotsThatGoAreForgotten) {
    KAbstractOwnerTimeline& timeline = Add(OwnerTimeline(AbstractOwnerType::SkillPerformer));
    for (int i = 0; i < 3; ++i) timeline.AddTarget();
    timeline.DeleteTarget(1);
    EXPECT_EQ(timeline.TargetList().size(), 5u);
    timeline.DeleteTarget(3);
    EXPECT_EQ(timeline.TargetList().size(), 4u);
    EXPECT_EQ(timeline.GetBody(12), nullptr);

    KNeedTargetEvent event;
    EXPECT_EQ(event.TargetIndex(), 1);
    EXPECT_EQ(event.GetTargetTransform(5), nullptr);
}

}  // namespace
}  // namespace Kyrra
