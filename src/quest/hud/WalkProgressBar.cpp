#include "quest/hud/WalkProgressBar.h"

#include <algorithm>

#include "engine/scene/Templates.h"
#include "engine/scene/Transform.h"
#include "engine/text/Localization.h"
#include "engine/ui/Label.h"

using namespace Engine;

void WalkProgressBar::Fields(FieldVisitor& v) {
    v("battlePoint", battlePoint);
    v("bossPoint", bossPoint);
    v("movingPart", movingPart);
    v("filledPart", filledPart);
    v("yTranslationCurve", yTranslationCurve);
    v("levelName", levelName);
    v("leftWing", leftWing);
    v("rightWing", rightWing);
}

void WalkProgressBar::Init(float begin, float end, std::span<const float> points, int bossAt) {
    _beginDistance = begin;
    _totalDistance = end - begin;
    for (const Ref<SceneObject>& mark : _marks) {
        if (mark) Destroy(mark.Get());
    }
    _marks.clear();
    if (_totalDistance <= 0) return;
    for (int i = 0; i < std::ssize(points); ++i) {
        const float ratio = (points[static_cast<std::size_t>(i)] - begin) / _totalDistance;
        _marks.emplace_back(Mark(i == bossAt ? bossPoint : battlePoint, ratio));
    }
    movingPart->Object().SetAsLastSibling();
}

SceneObject* WalkProgressBar::Mark(const AssetRef<Template>& look, float ratio) {
    SceneObject* const mark = Instantiate(look, {.parent = &Object()});
    RectTransform* const rect = mark ? mark->Rect() : nullptr;
    if (!rect) return mark;
    rect->SetAnchors({ratio, 0.5f}, {ratio, 0.5f});
    rect->SetAnchoredPosition({0, yTranslationCurve.Evaluate(ratio)});
    return mark;
}

void WalkProgressBar::UpdateDistance(float current) {
    if (_totalDistance <= 0) return;
    const float ratio = std::clamp((current - _beginDistance) / _totalDistance, 0.0f, 1.0f);
    movingPart->SetAnchors({ratio, 0.5f}, {ratio, 0.5f});
    filledPart->SetAnchors({0, 0}, {ratio, 1});
}

void WalkProgressBar::SetLevelNameByID(const std::string& levelID) {
    constexpr float kGap = 24;
    levelName->SetText(Localization::Current().TranslateOrTerm("Quest Name/" + levelID));
    const float half =
        std::min(levelName->Layout().PreferredSize().x, levelName->Object().Rect()->Rect().Size().x) / 2 + kGap;
    leftWing->SetAnchoredPosition({-half, leftWing->AnchoredPosition().y});
    rightWing->SetAnchoredPosition({half, leftWing->AnchoredPosition().y});
}
