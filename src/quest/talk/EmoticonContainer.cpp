#include "quest/talk/EmoticonContainer.h"

#include "assets/AssetFactory.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/core/Log.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Templates.h"
#include "sequencer/targets/TargetableParts.h"

using namespace Engine;
using Tavrin::Omber::AssetFactory;
using Tavrin::Omber::BrenvaleAssetType;

void EmoticonContainer::Fields(FieldVisitor& v) { v("_picture", _picture); }

void EmoticonContainer::SetPicture(AssetRef<Sprite> picture) { _picture->sprite = std::move(picture); }

void EmoticonContainer::SetAnchor(Engine::Transform* anchor) {
    _anchor = anchor;
    if (anchor) Transform().SetPosition(anchor->Position());
}

void EmoticonContainer::OnLateUpdate() {
    if (_anchor) Transform().SetPosition(_anchor->Position());
    if (_duration > 0 && (_duration -= Clock().Delta()) <= 0) Disappear();
}

void EmoticonContainer::Disappear() {
    _duration = 0;
    GameObjectPool::Instance().DepositObject(Name(), &Object(), false);
}

void EmoticonStage::Fields(FieldVisitor& v) { v("_bubble", _bubble); }

void EmoticonStage::Show(Engine::Transform& actor, EmoticonType emoticon, float seconds) {
    const std::string name = NameOf(emoticon);
    auto picture = Part<AssetFactory>().LoadAssetFromBundle<Sprite>(BrenvaleAssetType::EmotIcon, name);
    if (!picture) return Log::Error("there is no emoticon " + name);
    const SceneObject& source = _bubble->Root();
    auto& bubble = *GameObjectPool::Instance()
                        .GetOrCreateObject(source.Name(), &source, &actor.Object())
                        ->Get<EmoticonContainer>();
    bubble.SetPicture(std::move(picture));
    bubble.SetDuration(seconds);

    auto* const parts = actor.Object().GetInChildren<Kyrra::TargetablePartCollector>(true);
    Engine::Transform* const head = parts ? parts->GetTargetedPart(Kyrra::TargetablePart::EmoIcon) : nullptr;
    bubble.SetAnchor(head);
    if (const auto* view = actor.Get<GamePlay::IBattleCharacterView>(); view && !head) {
        const Box3 body = view->GetBounds();
        bubble.Transform().SetPosition({body.centre.x, body.Max().y, body.centre.z - 1});
    }
}

void EmoticonStage::Clear(const Engine::Transform& actor) {
    for (auto* bubble : actor.Object().GetAllInChildren<EmoticonContainer>(true)) bubble->Disappear();
}
