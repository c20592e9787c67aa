#include "ui/shell/ShowHeroCard.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/common/ICustomButton.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::GUI {

void ShowHeroCard::Look::Fields(Engine::FieldVisitor& v) {
    v("type", type);
    v("ground", ground);
    v("mark", mark);
}

void ShowHeroCard::Fields(Engine::FieldVisitor& v) {
    v("_heroRoot", _heroRoot);
    v("_soulCardRoot", _soulCardRoot);
    v("_emptyRoot", _emptyRoot);
    v("_heroImage", _heroImage.image);
    v("_soulImage", _soulImage.image);
    v("_totemImage", _totemImage.image);
    v("_looks", _looks);
    v("_ground", _ground);
    v("_mark", _mark);
    v("_rankFrames", _rankFrames);
    v("_name", _name);
    v("_level", _level);
    v("_ownerName", _ownerName);
    v("_tip", _tip);
    v("_usingMask", _usingMask);
    v("_missingVeil", _missingVeil);
    v("_keepsakes", _keepsakes);
    v("_summonButton", _summonButton);
    v("_keepsakeCount", _keepsakeCount);
    v("_progressBar", _progressBar);
    v("_progressFilling", _progressFilling);
}

ShowHeroCard::Mode ShowHeroCard::ModeOf(const HeroViewData& data) {
    if (data.Summoned) return Mode::Hero;
    if (data.SoulStoneCount <= 0) return Mode::NoSoulStone;
    return data.SoulStoneCount < data.SoulStoneRequiredToSummon ? Mode::NotEnoughSoulStone : Mode::ReadyToSummon;
}

void ShowHeroCard::DisplayHero(Dunmore::IAssetSession& assetSession, const HeroViewData& data) {
    data.Summoned ? ShowOwned(data) : ShowMissing(data);
    ImageSlot& image = data.Summoned ? _heroImage : _soulImage;
    image.Show(assetSession, BrenvaleAssetType::CharacterImage_MID, data.CardKey);
    _totemImage.Show(assetSession, BrenvaleAssetType::CharacterTotem_MID, data.TotemMidKey);
    ShowMode(ModeOf(data));
    MarkUsingStatus(false);
}

void ShowHeroCard::ShowOwned(const HeroViewData& data) {
    const auto look = std::ranges::find(_looks, data.Type, &Look::type);
    if (look != _looks.end()) {
        _ground->SetSprite(look->ground);
        _mark->SetSprite(look->mark);
    }
    for (std::size_t i = 0; i < _rankFrames.size(); ++i) {
        _rankFrames[i]->SetActive(static_cast<int>(i) + 1 == data.Rank);
    }
    _name->SetTerm(data.HeroNameKey);
    _level->SetText(std::to_string(data.Level));
    _ownerName->SetText(data.OwnerPlayerName);
    _tip->SetActive(data.HasTip);
    _keepsakeCount->SetText(std::to_string(data.SoulStoneCount));
}

void ShowHeroCard::ShowMissing(const HeroViewData& data) {
    const int have = data.SoulStoneCount, need = std::max(data.SoulStoneRequiredToSummon, 1);
    _keepsakeCount->SetText(Engine::Format("{0}/{1}", have, data.SoulStoneRequiredToSummon));
    // With the first one the bar is there, and still empty.
    ShowPart(*_progressFilling, static_cast<float>(have - 1) / static_cast<float>(need));
}

void ShowHeroCard::ShowMode(Mode mode) {
    _mode = mode;
    _heroRoot->SetActive(mode == Mode::Hero);
    _soulCardRoot->SetActive(mode != Mode::Hero && mode != Mode::Empty);
    _emptyRoot->SetActive(mode == Mode::Empty);
    _missingVeil->SetActive(mode != Mode::ReadyToSummon);
    SetDisenchantingMode(_isDisenchanting);
}

void ShowHeroCard::SetDisenchantingMode(bool isOn) {
    _isDisenchanting = isOn;
    const bool isCounted = _mode == Mode::Hero && isOn, isMissing = _mode == Mode::NotEnoughSoulStone && !isOn;
    _keepsakes->SetActive(isCounted || isMissing);
    _name->Object().SetActive(!isCounted);  // the keepsakes take its place
    _progressBar->SetActive(isMissing);
    _summonButton->SetActive(_mode == Mode::ReadyToSummon && !isOn);
}

void ShowHeroCard::SetToEmptyCard() {
    ClearImages();
    ShowMode(Mode::Empty);
    MarkUsingStatus(false);
}

void ShowHeroCard::ClearImages() {
    for (ImageSlot* const image : {&_heroImage, &_soulImage, &_totemImage}) image->Clear();
}

void ShowHeroCard::Reset() {
    ClearImages();
    SetDisenchantingMode(false);
    _ownerName->SetEnabled(false);
    ICustomButton& button = PointerButton();
    for (auto* const event : {&button.OnClickEvent(), &button.OnPressEvent(), &button.OnReleaseEvent()}) {
        event->DisconnectAll();
    }
}

void ShowHeroCard::MarkUsingStatus(bool isUsing) { _usingMask->SetActive(isUsing); }

void ShowHeroCard::SetOwnerNameVisibility(bool isVisible) {
    if (!_ownerName->Text().empty()) _ownerName->SetEnabled(isVisible);
}

ICustomButton& ShowHeroCard::PointerButton() const { return *Get<ICustomButton>(); }

}  // namespace Tavrin::Omber::GUI
