#include "metagame/heroes/HeroInformationIntroductionSubPanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::GUI {

void HeroInformationIntroductionSubPanel::Fields(Engine::FieldVisitor& v) {
    v("_autographImage", _autographImage.image);
    v("_storyLocalize", _storyLocalize);
    v("_infoLocalize", _infoLocalize);
    v("_wordsLocalize", _wordsLocalize);
    v("_scrollContent", _scrollContent);
}

void HeroInformationIntroductionSubPanel::UpdateAssetId(const std::string& assetId) {
    _assetId = assetId;
    if (IsActiveAndEnabled()) Refresh();
}

void HeroInformationIntroductionSubPanel::Refresh() {
    if (_assetId.empty()) return;
    const std::string hero = _assetId.substr(0, _assetId.find('s'));
    _autographImage.Show(Services().assets, BrenvaleAssetType::CharacterAutograph, hero + "_ag");
    _storyLocalize->SetTerm("Hero Info/" + _assetId + "_info1");
    _infoLocalize->SetTerm("Hero Info/" + _assetId + "_info2");
    _wordsLocalize->SetTerm("Hero Info/" + hero + "_autograph");
    _scrollContent->SetVerticalPosition(1);
}

}  // namespace Tavrin::Omber::GUI
