#include "guild/prestige/GuildAssistantUiView.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "async/monads/ConcurrentMonad.h"
#include "engine/ui/Image.h"
#include "metagame/heroes/TeamCompositionViews.h"

namespace Tavrin::Omber::GUI::Guild {

using AssetTypeToBundleNameConverter::LoadAsset;

void GuildAssistantUiView::Fields(Engine::FieldVisitor& v) { v("_heroImage", _heroImage); }

void GuildAssistantUiView::SetHero(std::string imageKey, std::string offsetKey) {
    _executor.Clear();
    if (!imageKey.empty() && !offsetKey.empty()) _executor.Add(Load(std::move(imageKey), std::move(offsetKey)));
}

void GuildAssistantUiView::ClearHeroSprite() {
    _executor.Clear();
    _heroImage->SetEnabled(false);
}

Tessel::Routine GuildAssistantUiView::Load(std::string imageKey, std::string offsetKey) {
    const auto load = Tessel::Monad::WhenAll(
        LoadAsset<Engine::Sprite>(Services().assets, BrenvaleAssetType::CharacterImage_SD, imageKey),
        LoadAsset<CharacterUIOffsetAsset>(Services().assets, BrenvaleAssetType::UIOffset_Character, offsetKey));
    const auto [sprite, offsets] = co_yield load;
    if (!IsPresent()) co_return;
    _heroImage->SetSprite(sprite);
    _heroImage->SetEnabled(true);
    PlaceFigure(*_heroImage, offsets->Model.GetOffsetByType(CharacterUIOffset::Type::AssistSD));
}

}  // namespace Tavrin::Omber::GUI::Guild
