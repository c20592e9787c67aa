#include "quest/level/ActorManager.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>

#include "assets/AssetFactory.h"
#include "async/util/GameObjectPool.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/rules/Integers.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/bodies/ShadowController.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "data/design/AssetNameRule.h"
#include "engine/core/Error.h"
#include "engine/render/Rig.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelScenery.h"
#include "quest/road/LevelRoadView.h"

using namespace Engine;
using namespace BattleModel;
using namespace Tavrin::Omber;

namespace {

constexpr const char *FRIENDS = "Friends", *ENEMIES = "Enemies", *HIDDEN = "HidenActors", *OTHERS = "Others",
                     *ASSISTANTS = "Assistants";

// "Friend-1" is the golden one.
std::string TagOf(StoneType colour) {
    return "Friend-" + std::to_string(std::bit_width(static_cast<unsigned>(colour)));
}

ActorManager::View* OfColour(const ActorManager::Views& views, StoneType colour) {
    const auto found = std::ranges::find(views, colour, [](ActorManager::View* view) { return view->Type(); });
    return found == views.end() ? nullptr : *found;
}

// "h0001", whatever she wears. Bodies are named after their battlers.
std::string_view WhoIs(std::string_view battler) { return battler.substr(0, std::string_view("h0001").size()); }

void Dress(SceneObject& body, const BattleCharacterAsset& like) {
    auto* const skeleton = body.GetInChildren<SkeletonRenderer>(true);
    const auto* const model = like.prefab ? like.prefab->Root().GetInChildren<SkeletonRenderer>(true) : nullptr;
    if (!skeleton || !model || !model->rig) return;
    skeleton->rig = model->rig;
    const auto* const shadow = body.Get<ShadowController>();
    if (shadow && shadow->ShadowSprite()) shadow->ShadowSprite()->sprite = model->rig->ShadowSprite();
}

// Battlers for long. A thing would come back as its last talk has left it.
void Return(SceneObject& object) {
    GameObjectPool::Instance().DepositObject(object.Name(), &object, object.Get<ActorManager::View>() != nullptr);
}

std::vector<Engine::Transform*> BodiesOf(const ActorManager::Views& views) {
    std::vector<Engine::Transform*> bodies;
    for (ActorManager::View* view : views) bodies.push_back(&view->Body());
    return bodies;
}

void Put(ActorManager::View& view, const Vector3& place) {
    view.Body().SetPosition(place);
    view.Body().SetLocalScale({1, 1, 1});
    view.Body().SetLocalEulerAngles({0, view.IsEnemy() ? 180.0f : 0, 0});
}

}  // namespace

ActorManager::ActorManager(const Quest::LevelInfo& level, AssetFactory& factory, SceneObject& actors,
                           GamePlay::LevelScenery& scenery)
    : _level(level),
      _factory(factory),
      _node(actors),
      _scenery(scenery),
      _arrangeCalculator(*scenery.Bound, scenery.Road->RoadSpline(), *scenery.Ruler) {}

// ---- Bodies --------------------------------------------------------------------------------------------------------

std::shared_ptr<const BattleCharacterAsset> ActorManager::AssetOf(const std::string& id) const {
    const auto asset = _factory.LoadAssetFromBundle<BattleCharacterAsset>(BrenvaleAssetType::CharacterAsset, id);
    if (!asset) throw Exception(Format("the battler {0} isn't loaded", id));
    return {asset.Slot(), asset.Get()};
}

SceneObject* ActorManager::Node(const char* name) const {
    SceneObject* const node = _node.FindChild(name);
    return node ? node : SceneObject::Create(name, &_node);
}

ActorManager::View& ActorManager::Create(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* node) {
    SceneObject* const parked = GameObjectPool::Instance().GetOrCreateObject(asset->name, nullptr, Node(node));
    if (!parked) return GamePlay::CreateBattler(asset, Node(node));
    parked->Transform().SetLocalPosition({});
    View& view = *parked->Get<View>();
    view.Initialize(asset);
    return view;
}

ActorManager::View& ActorManager::CreateNobody(StoneType colour, const char* node) {
    auto dummy = std::make_shared<DummyCharacter>();
    dummy->Init({"", 0, 0, 0, 0, colour}, 1, 1, 0);
    auto asset = std::make_shared<BattleCharacterAsset>();
    asset->name = BattleHeroData::NOBODY;
    asset->character = std::move(dummy);
    return Create(asset, node);
}

void ActorManager::FetchFromHierarchy(Views& list) {
    const char* const node = &list == &_enemies ? ENEMIES : &list == &_assistants ? ASSISTANTS : FRIENDS;
    const char* const tag = &list == &_enemies ? "Enemy-" : &list == &_friends ? "Friend-" : nullptr;
    for (SceneObject* child : Node(node)->Children()) {
        View* const view = child->Get<View>();
        if (!view || (&list == &_friends && view->IsEmpty())) continue;
        list.push_back(view);
        if (tag) _actors[tag + std::to_string(list.size())] = child;
    }
}

void ActorManager::Park(const char* node) {
    const auto children = Node(node)->Children();
    for (SceneObject* child : children) Return(*child);
}

void ActorManager::DropTags(std::string_view prefix) {
    std::erase_if(_actors, [&](const auto& actor) { return actor.first.starts_with(prefix); });
}

// ---- The team ------------------------------------------------------------------------------------------------------

void ActorManager::AddFriend(StoneType colour, View& view) {
    _friendCasters.push_back(&view);
    SortByStoneType(_friendCasters);
    if (view.IsEmpty()) return;
    _friends.push_back(&view);
    SortByStoneType(_friends);
    _actors[TagOf(colour)] = &view.BodyObject();
}

ActorManager::View* ActorManager::RemoveFriend(StoneType colour) {
    View* const view = OfColour(_friendCasters, colour);
    std::erase(_friendCasters, view);
    std::erase(_friends, view);
    _actors.erase(TagOf(colour));
    return view;
}

void ActorManager::SetupFriends(const std::vector<BattleHeroData>& team) {
    ClearFriends();
    for (const BattleHeroData& hero : team) {
        if (hero.AssetId == BattleHeroData::NOBODY) continue;
        View& view = Create(hero.AssetId, FRIENDS);
        view.getModel()->Init(hero, 1, 1, 0);
        AddFriend(view.Type(), view);
    }
    for (const StoneType colour : {StoneType::Gold, StoneType::Black, StoneType::White}) {
        if (!OfColour(_friendCasters, colour)) AddFriend(colour, CreateNobody(colour, FRIENDS));
    }
    for (View* view : _friends) view->IntoQuest(false);
}

void ActorManager::ClearFriends() {
    for (const auto& [colour, view] : _replaced) Return(view->BodyObject());
    _replaced.clear();
    _friends.clear();
    _friendCasters.clear();
    DropTags("Friend-");
    Park(FRIENDS);
}

void ActorManager::ApplyFriendMask(StoneType stoneType, const BattleHeroData& heroData) {
    UndoFriendMask(stoneType);
    const bool isNobody = heroData.AssetId == BattleHeroData::NOBODY;
    View& view = isNobody ? CreateNobody(stoneType, FRIENDS) : Create(heroData.AssetId, FRIENDS);
    if (!isNobody) view.getModel()->Init(heroData, 1, 1, 0);
    view.IntoQuest(false);
    if (View* const old = RemoveFriend(stoneType)) {
        old->BodyObject().SetParent(Node(HIDDEN));
        old->SetVisible(false);
        _replaced[stoneType] = old;
    }
    AddFriend(stoneType, view);
    OnNewFriendLoaded();
}

void ActorManager::UndoFriendMask(StoneType stoneType) {
    const auto replaced = _replaced.extract(stoneType);
    if (replaced.empty()) return;
    View* const replacement = RemoveFriend(stoneType);
    View& view = *replaced.mapped();
    view.BodyObject().SetParent(Node(FRIENDS));
    view.SetVisible(true);
    AddFriend(stoneType, view);
    if (replacement) Return(replacement->BodyObject());
    OnNewFriendLoaded();
}

ActorManager::View* ActorManager::FindInTeam(std::string_view battler) const {
    const auto same = [&](View* view) { return WhoIs(view->BodyObject().Name()) == WhoIs(battler); };
    const auto found = std::ranges::find_if(_friends, same);
    return found == _friends.end() ? nullptr : *found;
}

bool ActorManager::IsInTeam(View& view) const { return FindInTeam(view.BodyObject().Name()) != nullptr; }

void ActorManager::Recover(const Views& battlers, float bloodRatio, float armorRatio) {
    for (View* const view : battlers) {
        BattleCharacter& battler = *view->getModel();
        const int before = battler.Hp();
        battler.Revive(std::clamp(bloodRatio, 0.0f, 1.0f));
        if (armorRatio > 0) {
            const float armor = static_cast<float>(battler.MaxArmor()) * std::min(armorRatio, 1.0f);
            battler.SetArmor(static_cast<int>(std::ceil(armor)));
        }
        view->OnReviveUpdateView(0);
        if (battler.Hp() > before) view->OnHealUpdateView(battler.Hp() - before);
    }
}

// ---- Assistants ----------------------------------------------------------------------------------------------------

void ActorManager::SetupAssistants(const std::vector<BattleHeroData>& assistants) {
    ClearAssistants();
    for (const BattleHeroData& hero : assistants) {
        const bool isNobody = hero.AssetId == BattleHeroData::NOBODY;
        View& view = isNobody ? CreateNobody(StoneType::None, ASSISTANTS) : Create(hero.AssetId, ASSISTANTS);
        if (!isNobody) view.getModel()->Init(hero, 1, 1, 0);
        view.IntoQuest(true);
        _assistants.push_back(&view);
    }
}

void ActorManager::SetupAssistants() {
    _assistants.clear();
    _assistantSkills.clear();
    for (View* view : Assistants()) {
        view->GetNewModel();
        view->IntoQuest(true);
    }
}

void ActorManager::ClearAssistants() {
    _assistants.clear();
    _assistantSkills.clear();
    Park(ASSISTANTS);
}

// ---- Enemies -------------------------------------------------------------------------------------------------------

const EnemySetModel& ActorManager::FindEnemySet(const std::string& name) const {
    if (const EnemySetModel* set = _level.EnemySetData.Find(name)) return *set;
    const auto asset = _factory.LoadAssetFromBundle<EnemySetAsset>(BrenvaleAssetType::LevelData_EnemySet, name);
    if (!asset) throw Exception(Format("EnemySet [{0}] cannot be found in LevelInfo.", name));
    return *asset;
}

void ActorManager::SetupEnemies(const std::string& enemySet, const Vector3& position, int addLevel) {
    ClearEnemies();
    const EnemySetModel& set = FindEnemySet(enemySet);
    _currentEnemyAddLevel = addLevel;
    std::vector<float> adjustX, adjustZ;
    for (std::size_t i = 0; i < set.enemyList.size(); ++i) {
        const EnemyCharacterData& data = set.enemyList[i];
        const auto& [type, name] = data.character;
        if (type == BattleCharacterName::Type::Summon) {
            _summons.push_back(data);
            continue;
        }
        View* view = nullptr;
        if (type == BattleCharacterName::Type::Actor) {
            Engine::Transform* const actor = GetTransformByTag(name);
            view = actor ? actor->Object().Get<View>() : nullptr;
            if (!view) throw Exception(Format("Cannot find actor object [{0}].", name));
            view->GetNewModel();
        } else {
            view = &Create(name, ENEMIES);
        }
        SetupEnemyModel(*view, data);
        _enemies.push_back(view);
        _actors["Enemy-" + std::to_string(i + 1)] = &view->BodyObject();
        adjustX.push_back(data.xOffset);
        adjustZ.push_back(data.zOffset);
    }
    ArrangeEnemyCharacters(position, adjustX, adjustZ);
}

void ActorManager::SetupEnemies(const std::string& enemySet) {
    SetupEnemies(enemySet, _scenery.Bound->Bounds().centre, 0);
}

void ActorManager::SetupEnemies(const std::vector<std::string>& assetNames) {
    ClearEnemies();
    for (const std::string& name : assetNames) Create(name, ENEMIES);
    FetchFromHierarchy(_enemies);
}

void ActorManager::SetupEnemyModel(View& view, const EnemyCharacterData& data) {
    view.SetDisappearAfterDead(data.disappearAfterDefeat);
    if (auto* const enemy = dynamic_cast<EnemyCharacter*>(view.getModel().get())) {
        const bool isActor = data.character.type == BattleCharacterName::Type::Actor;
        const auto& actors = _level.ActorData;
        const std::string key =
            isActor && actors ? actors->GetActorCharacterKey(data.character.name) : data.character.name;
        enemy->InitFrom(*AssetOf(key)->character, BattleModel::Sum(data.level, _currentEnemyAddLevel), data.initHpRatio,
                        data.initArmorRatio);
        if (data.initialCdBase != -1) enemy->InitCoolDown(data.initialCdBase);
    }
    view.IntoQuest(false);
    view.FaceLeft();
}

void ActorManager::ClearEnemies() {
    _enemies.clear();
    _summoned.clear();
    _summons.clear();
    DropTags("Enemy-");
    Park(ENEMIES);
}

ActorManager::View* ActorManager::GetSummonEnemy(std::string_view key) {
    auto found = std::ranges::find(_summons, key, [](const auto& data) { return data.character.name; });
    constexpr std::string_view kNumbered = "Summon-";
    if (found == _summons.end() && key.starts_with(kNumbered)) {
        std::size_t number = 0;
        std::from_chars(key.data() + kNumbered.size(), key.data() + key.size(), number);
        if (number > 0 && number <= _summons.size()) found = _summons.begin() + static_cast<std::ptrdiff_t>(number - 1);
    }
    if (found == _summons.end()) {
        Log::Error(Format("Cannot find summon enemy data [{0}]", key));
        return nullptr;
    }
    View& view = Create(found->character.name, ENEMIES);
    SetupEnemyModel(view, *found);
    return &view;
}

ActorManager::View& ActorManager::CreateSummonSlot() { return Create("SummonSlot", ENEMIES); }

// ---- Actors --------------------------------------------------------------------------------------------------------

void ActorManager::AddActor(const std::string& tag, SceneObject& object) { _actors[tag] = &object; }

// Whoever also walks in the team is dressed as there, even if he has something in his hands that he hasn't there.
ActorManager::View& ActorManager::CreateActor(const std::string& battler) {
    const bool hasOwnBody = AssetNameRule::IsMatchCharacterExtensionAssetIdRegex(battler);
    View* const self = FindInTeam(battler);
    const std::string& dressed = self ? self->BodyObject().Name() : battler;
    View& view = Create(hasOwnBody ? battler : dressed, OTHERS);
    if (hasOwnBody) Dress(view.BodyObject(), *AssetOf(dressed));
    view.IntoQuest(false);
    return view;
}

Engine::Transform* ActorManager::GetTransformByTag(const std::string& tag) {
    if (const auto known = _actors.find(tag); known != _actors.end()) {
        if (known->second) return &known->second->Transform();
        _actors.erase(known);
    }
    const auto& actors = _level.ActorData;
    if (!actors || LevelActorData::IsDefaultActorTag(tag)) return nullptr;
    const LevelActorData::Key key = actors->GetActorKey(tag);
    if (key.Name.empty()) return nullptr;
    SceneObject* object = nullptr;
    if (key.IsCharacter) {
        object = &CreateActor(key.Name).BodyObject();
    } else {
        const auto source = _factory.LoadAssetFromBundle<Template>(BrenvaleAssetType::CutsceneActor, key.Name);
        if (!source) throw Exception(Format("Cannot find actor object [{0}].", key.Name));
        object = GameObjectPool::Instance().GetOrCreateObject(key.Name, &source->Root(), Node(OTHERS));
        object->SetName(key.Name);
    }
    _actors[tag] = object;
    return &object->Transform();
}

void ActorManager::ClearCutsceneActor() {
    std::erase_if(_actors, [](const auto& actor) {
        return !actor.first.starts_with("Friend-") && !actor.first.starts_with("Enemy-");
    });
    Park(OTHERS);
}

// ---- Places --------------------------------------------------------------------------------------------------------

void ActorManager::OnNewFriendLoaded() {
    _scenery.Road->InitLevelRoad(Friends(), _arrangeCalculator.GetTeamOffsetInBounds(BodiesOf(Friends())),
                                 _scenery.Bound->CenterToTeamBackLength());
    ArrangeFriendCharacters();
}

void ActorManager::ArrangeCharacterView() {
    ArrangeFriendCharacters();
    ArrangeEnemyCharacters(_scenery.Bound->Bounds().centre, {}, {});
    ArrangeAssistantView();
}

void ActorManager::ArrangeFriendCharacters() {
    const auto slots = _arrangeCalculator.GetFriendSlots(BodiesOf(Friends()), _scenery.Bound->Bounds().centre);
    for (std::size_t i = 0; i < slots.size(); ++i) Put(*Friends()[i], slots[i]);
}

void ActorManager::ArrangeEnemyCharacters(const Vector3& eventPos, std::span<const float> adjustX,
                                          std::span<const float> adjustZ) {
    const auto slots = _arrangeCalculator.GetEnemySlots(BodiesOf(Enemies()), eventPos, adjustX, adjustZ);
    for (std::size_t i = 0; i < slots.size(); ++i) Put(*Enemies()[i], slots[i]);
}

void ActorManager::ArrangeAssistantView() {
    const Vector3 slot = _arrangeCalculator.GetAssistantsSlots(_scenery.Bound->Bounds().centre);
    for (View* view : Assistants()) Put(*view, slot);
}

Vector3 ActorManager::GetFriendSlot(int index, const Vector3& roadPoint) {
    const auto slots = _arrangeCalculator.GetFriendSlots(BodiesOf(Friends()), roadPoint);
    return index >= 0 && index < std::ssize(slots) ? slots[static_cast<std::size_t>(index)] : roadPoint;
}

Vector3 ActorManager::GetViewerCenter(const Vector3& roadPoint) {
    const auto slots = _arrangeCalculator.GetFriendSlots(BodiesOf(Friends()), roadPoint);
    if (slots.empty()) return roadPoint;
    Box3 team = Box3::FromSize(slots.front(), {});
    for (const Vector3& slot : slots) team.Grow(slot);
    return QuestRoad::ForwardViewBoundResolver(_scenery.Bound->GetProperty()).CalculateViewBounds(team).centre;
}

void ActorManager::SortByStoneType(Views& views) {
    std::ranges::stable_sort(views, {}, [](View* view) { return view->Type(); });
}

void ActorManager::SortByName(Views& views) {
    std::ranges::stable_sort(views, {}, [](View* view) -> const std::string& { return view->BodyObject().Name(); });
}
