#include "app/metagame/MetagameFlow.h"

#include "data/player/QuestInfo.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber {

using namespace Gyre;

MetagameFlow::MetagameFlow(GUI::IFunctionalView& functionalView) : _functionalView(functionalView) {
    static constexpr const char* kHere = "HeroInformationPanel";
    _backtracer.Add("TopMenuPanel", TopMenu(kHere));
    _backtracer.Add("RegionQuestPagePanel", RegionQuest(kHere));
    _backtracer.Add("ChallengeQuestPagePanel", ChallengeQuest(kHere));
}

void MetagameFlow::ShowBar(Bar bar) {
    _functionalView.SetSecondaryButton(bar == Bar::Tabs);
    _functionalView.SetAdventureBallInteractable(bar != Bar::Still);
}

Intent MetagameFlow::Show(MetagamePages::Page MetagamePages::* page, Bar bar, std::string fromTag) {
    return Intent([this, page, bar, fromTag](IReturn<Intent>& ret) {
        ShowBar(bar);
        if (bar == Bar::Ball) _functionalView.EnableAdventureBallFight();
        return (Pages.*page)(fromTag, ret);
    });
}

Intent MetagameFlow::TopMenu(std::string fromTag) { return Show(&MetagamePages::topMenu, Bar::Tabs, fromTag); }
Intent MetagameFlow::RegionQuest(std::string fromTag) { return Show(&MetagamePages::regionQuest, Bar::Ball, fromTag); }
Intent MetagameFlow::ChallengeQuest(std::string fromTag) {
    return Show(&MetagamePages::challengeQuest, Bar::Ball, fromTag);
}

Intent MetagameFlow::WithoutBar(Intent page) {
    return IntentTool::Combine(
        std::move(page), [this] { return _functionalView.Leave(); }, [this] { return _functionalView.Enter(); });
}

Intent MetagameFlow::SummonResult() {
    return WithoutBar(Intent([this](IReturn<Intent>& ret) {
        ShowBar(Bar::Ball);
        return Pages.summonResult(ret);
    }));
}

GUI::MakeHeroInformationIntent MetagameFlow::HeroInformation(std::string fromTag) {
    return [this, fromTag] {
        return _backtracer.Make(fromTag, WithoutBar(Intent([this](IReturn<Intent>& ret) {
                                    ShowBar(Bar::Still);
                                    return Pages.heroInformation(ret);
                                })));
    };
}

Intent MetagameFlow::BackFromHeroInformation() {
    return Intent([this](IReturn<Intent>& ret) { return _backtracer.Back(ret); });
}

Intent MetagameFlow::Start(const QuestInfo* lastQuest, const ChapterListFactory::ChapterTable& chapters) {
    const ChapterData* const chapter = lastQuest ? chapters.Find(lastQuest->Chapter) : nullptr;
    if (!chapter) return TopMenu({});
    switch (chapter->Category) {
        case ChapterCategory::Main:
        case ChapterCategory::Region: return RegionQuest({});
        case ChapterCategory::Challenge:
        case ChapterCategory::Event: return ChallengeQuest({});
        default: return TopMenu({});
    }
}

MonadPtr<None> MetagameFlow::Run(Intent start, Block openCurtain) {
    const Intent all = IntentTool::AsIntent(IntentTool::Run(std::move(start)));
    const Block arrive = BlockTool::Combine([this] { return _functionalView.Enter(); }, std::move(openCurtain));
    return IntentTool::RunAll(IntentTool::Combine(all, arrive, [this] { return _functionalView.Leave(); }));
}

}  // namespace Tavrin::Omber
