#include "metagame/heroes/RigDisplayer.h"

#include <algorithm>

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "async/executors/Coroutine.h"
#include "async/monads/ConcurrentMonad.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/render/Rig.h"
#include "engine/scene/Templates.h"
#include "engine/ui/RigImage.h"

namespace Tavrin::Omber::GUI {

using AssetTypeToBundleNameConverter::LoadAsset;
using Tessel::NextFrame;
using Tessel::Routine;

void RigDisplayer::Fields(Engine::FieldVisitor& v) {
    v("_body", _body);
    v(Engine::Key("_loading").Optional(), _loading);
    v("_scaleUpOnShowCurve", _scaleUpOnShowCurve);
}

void RigDisplayer::SetDarkFlag(bool isDark) { _body->SetColor(isDark ? kDarkFigure : kLitFigure); }

void RigDisplayer::Reset() {
    _executor.Clear();
    _body->SetRig(nullptr);
    if (_loading) _loading->SetActive(false);
}

void RigDisplayer::UpdateRig(const std::string& uiOffsetKey, const std::string& heroRigKey,
                             CharacterUIOffset::Type offsetType) {
    Reset();
    if (_loading) _loading->SetActive(true);
    _executor.Add(Load(uiOffsetKey, heroRigKey, offsetType));
}

Routine RigDisplayer::Load(std::string uiOffsetKey, std::string heroRigKey, CharacterUIOffset::Type offsetType) {
    const auto load = Tessel::Monad::WhenAll(
        LoadAsset<CharacterUIOffsetAsset>(Services().assets, BrenvaleAssetType::UIOffset_Character, uiOffsetKey),
        LoadAsset<BattleCharacterAsset>(Services().assets, BrenvaleAssetType::CharacterAsset, heroRigKey));
    co_yield load->Do();
    if (_loading) _loading->SetActive(false);
    if (load->Error()) {
        Engine::Log::Error(load->Error()->Text());
        co_return;
    }
    const auto& [offset, battler] = load->Result();
    const auto* const skeleton =
        battler->prefab ? battler->prefab->Root().GetInChildren<Engine::SkeletonRenderer>(true) : nullptr;
    if (!skeleton) co_return;
    Place(offset->Model.GetOffsetByType(offsetType));
    _body->SetRig(skeleton->rig);
    co_yield Grow();
}

void RigDisplayer::Place(const UIOffset& offset) {
    Engine::RectTransform& rect = _body->Rect();
    rect.SetSize(0, offset.FinalWidth);
    rect.SetSize(1, offset.FinalWidth);
    rect.SetLocalPosition({offset.Shift.x, -offset.Shift.y, 0});
}

Routine RigDisplayer::Grow() {
    const float seconds = _scaleUpOnShowCurve.Keys().back().time;
    for (float time = 0;; time += Tessel::Coroutine::Delta()) {
        const float scale = _scaleUpOnShowCurve.Evaluate(std::min(time, seconds));
        _body->Transform().SetLocalScale({scale, scale, 1});
        if (time >= seconds) co_return;
        co_yield NextFrame;
    }
}

}  // namespace Tavrin::Omber::GUI
