#include "battle/view/display/CharacterInfoSetting.h"

#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/anim/Graph.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::StoneType;

namespace {

const Color kAwake{1, 1, 1, 1}, kFallen{0.45f, 0.4f, 0.42f, 1};

Engine::Transform* DisplayOf(IBattleCharacterView& view, const AssetRef<Template>& source) {
    SceneObject& body = view.BodyObject();
    SceneObject* display = body.FindChild(source->Root().Name());
    if (!display) display = Instantiate(source, {.parent = &body});
    return &display->Transform();
}

}  // namespace

// ---- TypeIdentifier ------------------------------------------------------------------------------------------------

void TypeIdentifier::Fields(FieldVisitor& v) {
    v("mainSprite", mainSprite);
    v("goldIdentifier", goldIdentifier);
    v("blackIdentifier", blackIdentifier);
    v("whiteIdentifier", whiteIdentifier);
    v("enemyIdentifier", enemyIdentifier);
    v("masterIdentifier", masterIdentifier);
    v("deathIdentifier", deathIdentifier);
}

void TypeIdentifier::SetType(StoneType type) {
    switch (type) {
        case StoneType::Gold: return mainSprite->SetSprite(goldIdentifier);
        case StoneType::Black: return mainSprite->SetSprite(blackIdentifier);
        case StoneType::White: return mainSprite->SetSprite(whiteIdentifier);
        default: break;
    }
}

void TypeIdentifier::SetEnemy() {
    mainSprite->SetSprite(enemyIdentifier);
    deathIdentifier->SetActive(false);
}

void TypeIdentifier::SetMaster(int masterRank) {
    for (std::size_t i = 0; i < masterIdentifier.size(); ++i) {
        masterIdentifier[i]->SetActive(static_cast<int>(i) < masterRank);
    }
}

void TypeIdentifier::SetDeathState(bool isDeath, StoneType type) {
    SetType(type);
    mainSprite->SetColor(isDeath ? kFallen : kAwake);
    deathIdentifier->SetActive(isDeath);
}

// ---- What else a battler may wear ----------------------------------------------------------------------------------

void DeathView::Fields(FieldVisitor& v) { v("owner", owner); }

void PlayerHUD::OnStart() {
    character = GetInParents<IBattleCharacterView>();
    if (character) target = character->GetActingTransform();
    for (Component* each : Object().GetAllInChildren<Component>()) {
        if (each != this && !dynamic_cast<Engine::Transform*>(each)) info.push_back(each);
    }
}

void PlayerHUD::SetAllActive(bool active) {
    for (const Ref<Component>& each : info) {
        if (each) each->Object().SetActive(active);
    }
}

// ---- CharacterInfoSetting ------------------------------------------------------------------------------------------

void CharacterInfoSetting::Fields(FieldVisitor& v) {
    v("_friendCharacterInfo", _friendCharacterInfo);
    v("_enemyCharacterInfo", _enemyCharacterInfo);
}

Engine::Transform* CharacterInfoSetting::SetFriendInfo(IBattleCharacterView& view) {
    if (view.IsEnemy()) Log::Error(Format("Try to set friend info on enemy [{0}]", view.BodyObject().Name()));
    return DisplayOf(view, _friendCharacterInfo);
}

Engine::Transform* CharacterInfoSetting::SetEnemyInfo(IBattleCharacterView& view) {
    if (!view.IsEnemy()) Log::Error(Format("Try to set enemy info on friend [{0}]", view.BodyObject().Name()));
    return DisplayOf(view, _enemyCharacterInfo);
}

}  // namespace GamePlay
