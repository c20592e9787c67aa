#include "metagame/home/QuestButton.h"

#include <algorithm>

#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/shell/Countdown.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI {

using Engine::Color;

void QuestButton::Content::Fields(Engine::FieldVisitor& v) {
    v("root", root);
    v("figures", figures);
}

void QuestButton::Fields(Engine::FieldVisitor& v) {
    v("_questButton", _questButton);
    v("_group", _group);
    v("_questInformation", _questInformation);
    v("_noneItemContent", _noneItemContent);
    v("_fullItemContent", _fullItemContent);
    v("_singleItemContent", _singleItemContent);
    v("_refreshTimeMask", _refreshTimeMask);
    v("_refreshTimeText", _refreshTimeText);
    v("_frameL", _frameL);
    v("_frameR", _frameR);
    v("_darkenImages", _darkenImages);
    v("_selectedLight", _selectedLight);
    v("_questName", _questName);
    v("_recommendLevel", _recommendLevel);
    v("_recommendLevelWarning", _recommendLevelWarning);
    v("_questSubTypeLabel", _questSubTypeLabel);
    v("_questSubType", _questSubType);
    v("_typeSprites", _typeSprites);
}

void QuestButton::Initialize(ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession) {
    _itemInfo = &itemInfo;
    _assetSession = &assetSession;
    _textColors = {_questName->Color(), _recommendLevel->Color(), _recommendLevelWarning->Color()};
    _questName->Get<Engine::LocalizedText>()->OnLocalized.Connect(Owned(), [this] { PlaceFrames(); });
}

// ---- What it says --------------------------------------------------------------------------------------------------

void QuestButton::Display(const QuestListElementViewData& quest) {
    _executor.Clear();
    if (const auto* const plain = std::get_if<QuestViewData>(&quest)) {
        DisplayTitle(*plain);
        _noneItemContent->SetActive(true);
    } else if (const auto* const full = std::get_if<FullItemQuestViewData>(&quest)) {
        DisplayTitle(full->QuestTitle);
        DisplayItems(_fullItemContent, full->DropItems);
    } else if (const auto* const daily = std::get_if<DailyItemQuestViewData>(&quest)) {
        DisplayTitle(daily->QuestTitle);
        DisplayItems(_singleItemContent, daily->DropItems);
        DisplayRefresh(daily->SecondsToRefreshReward);
    }
}

void QuestButton::DisplayTitle(const QuestViewData& quest) {
    Object().SetName(quest.Id);
    const std::string level = "Lv" + std::to_string(quest.RecommendLevel);
    _recommendLevel->SetText(level);
    _recommendLevel->SetEnabled(!quest.IsLowerThanRecommendLevel);
    _recommendLevelWarning->SetText(level);
    _recommendLevelWarning->SetEnabled(quest.IsLowerThanRecommendLevel);
    _questName->Get<Engine::LocalizedText>()->SetTerm(quest.QuestNameKey);
    PlaceFrames();

    const auto type = static_cast<std::size_t>(quest.SubTitle);
    if (type < _typeSprites.size()) _questSubTypeLabel->SetSprite(_typeSprites[type]);
    _questSubType->SetTerm("Metagame/" + Engine::NameOf(quest.SubTitle));
}

void QuestButton::PlaceFrames() {
    constexpr float kBeside = 20;
    const float half = std::min(_questName->Layout().PreferredSize().x, _questName->Rect().Width()) / 2 + kBeside;
    const float middle = _questName->Transform().LocalPosition().x;
    for (const auto& [frame, x] : {std::pair(_frameL, middle - half), std::pair(_frameR, middle + half)}) {
        const Engine::Vector3& place = frame->LocalPosition();
        frame->SetLocalPosition({x, place.y, place.z});
    }
}

void QuestButton::DisplayItems(Content& content, const std::vector<ItemFigureViewData>& items) {
    content.root->SetActive(true);
    for (std::size_t i = 0; i < content.figures.size(); ++i) {
        ItemFigure& figure = *content.figures[i];
        figure.Object().SetActive(i < items.size());
        if (i >= items.size()) continue;
        figure.Initialize(*_itemInfo);
        figure.SetItem(items[i], 0, false, false);
        figure.ShowImage(*_assetSession, BrenvaleAssetType::ItemIconSmall, items[i].IconKey);
    }
}

void QuestButton::DisplayRefresh(int seconds) {
    _refreshTimeMask->SetActive(true);
    if (seconds < 1) {
        _refreshTimeText->SetText(Part<Engine::Localization>().TranslateOrTerm("Metagame/dailyQuest_reward"));
    } else {
        _executor.Add(CountDown(seconds));
    }
}

// Meanwhile the things are there to be seen, and not to be had.
Tessel::Routine QuestButton::CountDown(int seconds) {
    const auto fadeThings = [this](float alpha) {
        for (const auto& figure : _singleItemContent.figures) {
            if (auto* const icon = figure->GetInChildren<Engine::CanvasGroup>(true)) icon->SetAlpha(alpha);
        }
    };
    fadeThings(0.5f);
    const std::string prefix = Part<Engine::Localization>().TranslateOrTerm("Metagame/dailyQuest_reward_refresh_time");
    co_yield Countdown(seconds, [&](std::int64_t left) { _refreshTimeText->SetText(prefix + ClockText(left)); });
    fadeThings(1);
    _refreshTimeMask->SetActive(false);
}

// ---- On the wheel --------------------------------------------------------------------------------------------------

void QuestButton::DarkenQuestButton(float percent) {
    const float light = 1 - std::clamp(percent, 0.0f, 1.0f);
    const Color color{light, light, light, 1};
    for (const auto& image : _darkenImages) image->SetColor(color);
    _questName->SetColor(_textColors[0] * color);
    _recommendLevel->SetColor(_textColors[1] * color);
    _recommendLevelWarning->SetColor(_textColors[2] * color);
}

void QuestButton::ExpandQuestButton(float percent) {
    constexpr float kHidden = 0.6f;  // of its height lies behind the sign then
    Engine::RectTransform& information = *_questInformation->Rect();
    const Engine::Vector3& place = information.LocalPosition();
    const float y = (1 - std::clamp(percent, 0.0f, 1.0f)) * information.Height() * kHidden;
    information.SetLocalPosition({place.x, y, place.z});
}

void QuestButton::TransparentQuestButton(float percent) { _group->SetAlpha(std::clamp(percent, 0.0f, 1.0f)); }

void QuestButton::SetSelected(bool isSelected) { _selectedLight->SetActive(isSelected); }

}  // namespace Tavrin::Omber::GUI
