#include "battle/view/information/BuffInfo.h"

#include "battle/model/buffs/Transitions.h"
#include "battle/view/effects/BuffAsset.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::BuffForView;
using BattleModel::BuffTag;

void BuffInfo::Fields(FieldVisitor& v) {
    v("turnCircle", turnCircle);
    v("buffIcon", buffIcon);
    v("buffContent", buffContent);
    v("buffDuration", buffDuration);
    v("buffStack", buffStack);
    v("_localize", _localize);
    v("_durationInfinity", _durationInfinity);
    v("defaultIcon", defaultIcon);
    v("_duration1Circle", _duration1Circle);
    v("_duration2Circle", _duration2Circle);
    v("_duration3Circle", _duration3Circle);
    v("_duration4Circle", _duration4Circle);
    v("_durationMoreCircle", _durationMoreCircle);
}

void BuffInfo::SetContent(const BuffForView& buff) {
    Object().SetActive(true);
    const auto asset = Part<BuffAssets>().Get(buff.ID);
    buffIcon->SetSprite(asset && asset->buffIcon ? asset->buffIcon : defaultIcon);
    ShowTurns(buff.Duration, buff.HasTag(BuffTag::Forever));
    buffStack->SetText(buff.Level > 0 ? std::to_string(buff.Level) : "");

    const std::string term = "Buff/" + buff.ID;
    const bool isTranslated = !Localization::Current().Translate(term).value_or("").empty();
    _localize->SetTerm(isTranslated ? term : "");
    if (!isTranslated) buffContent->SetText(buff.ID);
}

void BuffInfo::ShowTurns(int turns, bool isForever) {
    const std::array circles{_duration1Circle, _duration2Circle, _duration3Circle, _duration4Circle};
    const bool isCounted = !isForever && turns > 0;
    const bool isShort = isCounted && turns <= std::ssize(circles);
    turnCircle->SetEnabled(isForever || isCounted);
    turnCircle->SetSprite(isShort ? circles[static_cast<std::size_t>(turns - 1)] : _durationMoreCircle);
    buffDuration->SetText(isCounted ? std::to_string(turns) : "");
    _durationInfinity->SetActive(isForever);
}

float BuffInfo::GetVerticalMargin() const { return HasContent() ? PreferredSize(Object(), 1) : 0; }

}  // namespace GamePlay
