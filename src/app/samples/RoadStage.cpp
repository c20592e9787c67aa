/*
 * Sets up a battle on a fixed piece of road: scene and meadow, camera, team, casters, assistants
 * and the first wave, all from one battle file. The order in the constructor matters, since
 * battlers are placed by an arranger that works with the bound, the road and the ruler made before
 * them. Assets are cached by id and shared among battlers, while the battlers are held as plain
 * pointers in lists. A later wave replaces the enemies and leaves the team; lookups by tag or slot
 * read the same lists.
 */
#include "app/samples/RoadStage.h"

#include <algorithm>

#include "battle/model/core/BattleManager.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/anim/Spline.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "ui/common/GameAudio.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace BattleModel;
using GamePlay::IBattleCharacterView;
using QuestRoad::CameraViewBoundProperty;

namespace {

// What the camera shows of the road. The team's feet stand on the lower margin.
constexpr Vector3 kMiddle{5, 0, 100};
// The bound reaches from z 100 to 102.
constexpr float kDepth = 2;

// Throws with the template's name if it can't be made, so callers can use the reference without a
// check.
SceneObject& Build(App& app, const char* name) {
    SceneObject* object = Instantiate(app.Part<Assets>().Load<Template>(name));
    if (!object) throw Exception(Format("there is no {0}", name));
    return *object;
}

// A meadow, and whatever effect is asked for.
class Meadow final : public GamePlay::BattleScenery {
public:
    // The road comes from the meadow's own template, but the bound is the one inside the stage.
    Meadow(App& app, const SceneObject& stage)
        : BattleScenery(stage, app.Part<Common::Audio::GameAudio>().Presenter()),
          Road(Build(app, "scenes/parts/meadow").GetInChildren<Spline>(true)),
          Bound(stage.GetInChildren<QuestRoad::CameraViewBound>(true)),
          _assets(app.Part<Assets>()) {
        Road->Refresh();
    }

    Ref<Spline> Road;
    Ref<QuestRoad::CameraViewBound> Bound;

    const SceneObject* EffectTemplate(const std::string& key) override {
        // Makes an empty entry for a new key. A template that was found stays in the map, so its
        // root stays valid as long as the meadow; one that wasn't is tried again at the next call,
        // and the caller gets null.
        auto& effect = _effects[key];
        if (!effect) effect = _assets.Load<Template>("effects/" + key);
        return effect ? &effect->Root() : nullptr;
    }
    Engine::Transform* ViewBound() override { return Bound->GetActingTransform(); }
    const Spline* RoadSpline() override { return Road.Get(); }

private:
    Assets& _assets;
    std::map<std::string, AssetRef<Template>> _effects;
};

}  // namespace

// The battle is read through _content, which therefore has to stay declared before it.
RoadStage::RoadStage(App& app, const std::string& content, const std::string& battleFile)
    : _app(app), _content(content), _battle(_content.ReadBattle(battleFile)) {
    auto& audio = app.Part<Common::Audio::GameAudio>().Presenter();
    audio.SwitchSnapshot(Common::Audio::MusicSnapshot::Battle);
    audio.PlayMusic("music_common_battle", Common::Audio::MusicType::Battle, true);
    _stage = &Build(app, "scenes/stage");  // first, so that the sky follows where its camera has gone
    auto meadow = std::make_unique<Meadow>(app, *_stage);
    // These references point to the parts and not to the unique_ptr, so they stay valid when the
    // meadow moves into _scenery below.
    QuestRoad::CameraViewBound& bound = *meadow->Bound;
    CameraRuler& ruler = *meadow->Ruler;
    _arrange = std::make_unique<QuestRoad::CharacterArrangeCaculator>(bound, *meadow->Road, ruler);
    _scenery = std::move(meadow);
    // Stays empty if the scene has no battle UI; Fight then puts in a player of its own.
    _scenery->Ui = app.Part<Scenes>().Find<GamePlay::IBattleUI>();
    SetCurrent(this);

    const CameraViewBoundProperty& view = bound.GetProperty();
    // Puts height 0 on the lower margin. With a margin of 0.25 and a height of 8 the box reaches
    // from -2 to 6, so the feet stand a quarter of the way up. A width of 10 would span x from 0
    // to 10.
    const float bottom = -view.BottomMargin * view.BoundHeight();
    Box3 box;
    box.SetMinMax({kMiddle.x - view.BoundWidth / 2, bottom, kMiddle.z},
                  {kMiddle.x + view.BoundWidth / 2, bottom + view.BoundHeight(), kMiddle.z + kDepth});
    // The arranger holds this bound and this ruler, so both are settled before it is asked for
    // slots below.
    bound.UpdateBounds(box);
    ruler.IntoBattle();
    ruler.UpdateCameraAtOnce();

    _data->PlayerAccountLevel = _battle.PlayerAccountLevel;
    _data->QuestClearCount = _battle.QuestClearCount;
    for (const std::string& id : _battle.Friends) _friends.push_back(&Add(AssetOf(id), "Friends"));
    // Stable, so friends of one type keep the order of the battle file. AddCaster takes the first
    // match, and that order decides between them.
    std::ranges::stable_sort(_friends, {}, [](IBattleCharacterView* view) { return view->Type(); });
    // This order gives the tags their numbers: Friend-1 is gold, Friend-2 black and Friend-3
    // white.
    for (const StoneType color : {StoneType::Gold, StoneType::Black, StoneType::White}) {
        _friendCasters.push_back(&AddCaster(color));
    }
    for (const std::string& id : _battle.Assistants) _assistants.push_back(&Add(AssetOf(id), "Assistants", true));
    ArrangeTeam();
    SetupEnemies(0);
}

RoadStage::~RoadStage() = default;

void RoadStage::SetSeed(std::uint32_t seed) {
    _data->BattleRandom.Seed(seed);
    // A number never equals its complement, so the two generators get different seeds, yet one
    // seed repeats both. Seed 0 gives the second 4294967295.
    IBattleManager::GlobalRandom().Seed(~seed);  // the rules have a row of their own
}

// ---- Who is there --------------------------------------------------------------------------------------------------

std::shared_ptr<const BattleCharacterAsset> RoadStage::AssetOf(const std::string& id) {
    // The reference is to the cache's own entry, which is filled at the end. If something throws
    // before that, the entry stays empty and the next call starts afresh.
    auto& asset = _assets[id];
    if (asset) return asset;
    auto made = std::make_shared<BattleCharacterAsset>();
    made->name = id;
    // A clone, so the asset has a character apart from the authored one.
    made->character = _content.Authored(id).Clone();
    if (!made->character->IsViewlessPlaceholder()) made->prefab = _app.Part<Assets>().Load<Template>("bodies/" + id);
    return asset = std::move(made);
}

IBattleCharacterView& RoadStage::Add(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* group,
                                     bool isAssistant) {
    View& view = GamePlay::CreateBattler(asset, _stage->FindChild(std::string("Actors/") + group));
    view.IntoQuest(isAssistant);
    return view;
}

IBattleCharacterView& RoadStage::AddEnemy(const EnemyEntry& entry) {
    const auto asset = AssetOf(entry.Id);
    View& view = Add(asset, "Enemies");
    view.FaceLeft();
    view.SetDisappearAfterDead(entry.DisappearAfterDefeat);
    // Level and ratios are applied only to a model that is an EnemyCharacter; another kind keeps
    // what it was created with.
    if (auto* enemy = dynamic_cast<EnemyCharacter*>(view.getModel().get())) {
        enemy->InitFrom(*asset->character, entry.Level, entry.HpRatio, entry.ArmorRatio);
        // A negative number leaves the cooldown as InitFrom made it. Zero is a real value and is
        // applied.
        if (entry.InitialCoolDown >= 0) enemy->InitCoolDown(entry.InitialCoolDown);
    }
    return view;
}

// The first of its colour, unless the battle names another; else a place that only lends the colour.
IBattleCharacterView& RoadStage::AddCaster(StoneType color) {
    const auto named = _battle.Casters.find(color);
    for (View* view : _friends) {
        // If the battle names nobody for this colour, this holds for every friend and the first of
        // the colour is taken. If it does, colour and id must both fit.
        const bool isNamed = named == _battle.Casters.end() || view->getModel()->AssetId() == named->second;
        if (view->Type() == color && isNamed) return *view;
    }
    // A named caster who isn't in the team is added as one more battler outside it.
    if (named != _battle.Casters.end()) return Add(AssetOf(named->second), "Others", true);
    // Not kept in the cache: every missing colour uses the same name, so a cached one would bring
    // back the colour of the first.
    auto asset = std::make_shared<BattleCharacterAsset>();
    asset->name = std::string(BattleManager::ASSISTANT_NOT_EXISTS_NAME);
    auto dummy = std::make_shared<DummyCharacter>();
    dummy->Init({"", 0, 0, 0, 0, color}, 1, 1, 0);
    asset->character = std::move(dummy);
    return Add(asset, "Others");
}

void RoadStage::SetupEnemies(std::size_t wave) {
    // The list is cleared right after the bodies are destroyed, so no pointer to an old enemy is
    // left in it for the slots and tags.
    for (View* view : _enemies) Destroy(&view->BodyObject());
    _enemies.clear();
    _summoned.clear();
    // Throws for a wave that the battle doesn't have. A battle without waves therefore fails in
    // the constructor, which asks for wave 0.
    for (const EnemyEntry& entry : _battle.Waves.at(wave)) _enemies.push_back(&AddEnemy(entry));
    // Asked once all enemies exist, because the slots are worked out for the whole group. Slot i
    // belongs to enemy i, so there must not be more slots than enemies.
    const auto slots = _arrange->GetEnemySlots(BodiesOf(_enemies), kMiddle);
    for (std::size_t i = 0; i < slots.size(); ++i) _enemies[i]->Body().SetPosition(slots[i]);
}

void RoadStage::ArrangeTeam() {
    const auto slots = _arrange->GetFriendSlots(BodiesOf(_friends), kMiddle);
    for (std::size_t i = 0; i < slots.size(); ++i) _friends[i]->Body().SetPosition(slots[i]);
    // Every assistant's place is asked for with the same point and no index.
    for (View* view : _assistants) view->Body().SetPosition(_arrange->GetAssistantsSlots(kMiddle));
}

// Keeps the order of the views, on which callers rely when they match slots to battlers.
std::vector<Engine::Transform*> RoadStage::BodiesOf(const Views& views) {
    std::vector<Engine::Transform*> bodies;
    for (View* view : views) bodies.push_back(&view->Body());
    return bodies;
}

// Null if the battle lists no such summon. The new enemy isn't entered in _enemies here and gets
// no slot, so an Enemy tag doesn't find it.
IBattleCharacterView* RoadStage::GetSummonEnemy(std::string_view assetName) {
    const EnemyEntry* const entry = _battle.FindSummon(assetName);
    return entry ? &AddEnemy(*entry) : nullptr;
}

IBattleCharacterView& RoadStage::CreateSummonSlot() { return Add(AssetOf("SummonSlot"), "Enemies"); }

Vector3 RoadStage::GetFriendSlot(int index, const Vector3& roadPoint) {
    const auto slots = _arrange->GetFriendSlots(BodiesOf(_friends), roadPoint);
    // A negative index turns into a huge number and fails the comparison, so -1 gives the road
    // point just as an index past the end does.
    const auto place = static_cast<std::size_t>(index);
    return place < slots.size() ? slots[place] : roadPoint;
}

// "Friend-1" is the golden one, "Enemy-1" the first in the line.
Engine::Transform* RoadStage::GetTransformByTag(const std::string& tag) {
    const auto numbered = [&](const Views& views, const char* name) -> Engine::Transform* {
        for (std::size_t i = 0; i < views.size(); ++i) {
            // Tags count from 1, so Enemy-3 is the entry at index 2. A number past the end matches
            // nothing and gives null.
            if (tag == name + std::to_string(i + 1)) return &views[i]->Body();
        }
        return nullptr;
    };
    Engine::Transform* const body = numbered(_friendCasters, "Friend-");
    return body ? body : numbered(_enemies, "Enemy-");
}

}  // namespace Tavrin::Omber
