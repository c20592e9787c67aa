#include "metagame/heroes/HeroRankUpContents.h"

#include "battle/view/information/SkillTranslation.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "metagame/heroes/HeroInformationViewData.h"
#include "metagame/heroes/HeroRankUpViewData.h"
#include "metagame/heroes/RankImageView.h"
#include "ui/shell/TextCJKWrapping.h"
#include "ui/shell/UICustomFormatText.h"

namespace Tavrin::Omber::GUI {

using UICustomFormatText::WithSign;

// ---- Values --------------------------------------------------------------------------------------------------------

void HeroRankUpStrengtheningContent::Value::Fields(Engine::FieldVisitor& v) {
    v("original", original);
    v("diff", diff);
}

void HeroRankUpStrengtheningContent::Value::Show(int now, int gain) const {
    original->SetText(std::to_string(now - gain));
    diff->SetText(gain == 0 ? "" : WithSign(gain));
}

void HeroRankUpStrengtheningContent::Fields(Engine::FieldVisitor& v) {
    v("_basicRankUpView", _basicRankUpView);
    v("_hyperRankUpView", _hyperRankUpView);
    v("_prevRankImage", _prevRankImage);
    v("_curRankImage", _curRankImage);
    v("_subRank", _subRank);
    v("_subRankDiff", _subRankDiff);
    v("_hp", _hp);
    v("_atk", _atk);
    v("_revive", _revive);
}

void HeroRankUpStrengtheningContent::SetRankUpInfo(const HeroInformationViewData& now,
                                                   const RankUpDifferenceData& difference) {
    const bool isWithinRank = difference.rankDiff == 0 && difference.subrankDiff >= 1;
    _basicRankUpView->SetActive(!isWithinRank);
    _hyperRankUpView->SetActive(isWithinRank);
    _prevRankImage->SetRank(now.Rank - difference.rankDiff);
    _curRankImage->SetRank(now.Rank);
    _subRank->SetText(WithSign(now.Subrank - difference.subrankDiff));
    _subRankDiff->SetText(WithSign(difference.subrankDiff));
    _hp.Show(now.Hp, difference.hpDiff);
    _atk.Show(now.Atk, difference.atkDiff);
    _revive.Show(now.Revive, difference.reviveDiff);
}

// ---- Skills --------------------------------------------------------------------------------------------------------

void HeroRankUpSkillContent::Skill::Fields(Engine::FieldVisitor& v) {
    v("name", name);
    v("description", description);
    v("wrapping", wrapping);
}

void HeroRankUpSkillContent::Skill::Show(const std::string& nameKey, const std::string& descriptionKey,
                                         int heroAtk) const {
    wrapping->PreProcess = [heroAtk](const std::string& text) {
        return SkillTranslation::Replace(text, heroAtk, false);
    };
    name->SetTerm(nameKey);
    description->SetTerm(descriptionKey);
}

void HeroRankUpSkillContent::Fields(Engine::FieldVisitor& v) {
    v("_skill1Title", _titles[0]);
    v("_skill2Title", _titles[1]);
    v("_skill3Title", _titles[2]);
    v("_passiveSkillTitle", _titles[3]);
    v("_original", _original);
    v("_new", _new);
}

void HeroRankUpSkillContent::SetSkillIndex(int index) {
    for (const auto& title : _titles) title->SetActive(index-- == 0);
}

// ---- Figures and stars ---------------------------------------------------------------------------------------------

void HeroRankUpSkinContent::Fields(Engine::FieldVisitor& v) {
    v("_orignalImage", _orignalImage);
    v("_newImage", _newImage);
}

void HeroRankUpStar::Fields(Engine::FieldVisitor& v) {
    v("_starFrame", _starFrame);
    v("_star", _star);
    v("_starGlowFrame", _starGlowFrame);
}

void HeroRankUpStar::Methods(Engine::MethodList& m) {
    m("Initialize", &HeroRankUpStar::Initialize);
    m("FillStar", &HeroRankUpStar::FillStar);
    m("HighlightStar", &HeroRankUpStar::HighlightStar);
}

void HeroRankUpStar::Show(bool frame, bool star, bool glow) {
    _starFrame->SetActive(frame);
    _star->SetActive(star);
    _starGlowFrame->SetActive(glow);
}

}  // namespace Tavrin::Omber::GUI
