#include "tutorial/MetagameTutorialDataArchive.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "data/design/GameData.h"
#include "data/player/IPlayer.h"
#include "data/player/LevelSelectInfo.h"
#include "tutorial/TutorialFlagDataStore.h"

namespace Tavrin::Omber::Tutorial::Metagame {

using Step = MetagameTutorialStep;
using Situation = TutorialSituation;
using Target = MaskingTarget;
using Trigger = TutorialTriggerCondition;
using enum TutorialAdvanceCondition;

namespace {

constexpr const char *DOBREL_ID = "10", *BROSK_ID = "17", *LATE_ASSISTANT_ID = "18", *TAMSEL_ID = "32";
constexpr const char *kHome = "MainPagePanel", *kRegionQuests = "RegionQuestPagePanel",
                     *kDailyQuests = "DailyQuestPagePanel", *kTeam = "FightArrangementPagePanel",
                     *kSummon = "SummonPagePanel", *kSummoned = "SummonAnimationPagePanel",
                     *kSummonSummary = "SummonSummaryPagePanel", *kHeroes = "HeroSelectPanel",
                     *kHero = "HeroInformationPanel";

// ---- When a lesson is given ----------------------------------------------------------------------------------------

TutorialTest All(std::vector<TutorialTest> tests) {
    return [tests = std::move(tests)](const Situation& now) {
        return std::ranges::all_of(tests, [&](const TutorialTest& test) { return test(now); });
    };
}
TutorialTest Any(std::vector<TutorialTest> tests) {
    return [tests = std::move(tests)](const Situation& now) {
        return std::ranges::any_of(tests, [&](const TutorialTest& test) { return test(now); });
    };
}

TutorialTest HasFlag(std::string flag) {
    return [flag = std::move(flag)](const Situation& now) { return now.flags.IsTutorialCompleted(flag); };
}
TutorialTest HasPassTutorial(const std::string& id) { return HasFlag(kTutorialTriggeredPrefix + id); }

TutorialTest HasUnlockChapter(std::string id) {
    return [id = std::move(id)](const Situation& now) {
        const ChapterInfo* const chapter = now.levels.FindChapterById(id);
        return chapter && chapter->Data && !chapter->Data->IsLock;
    };
}
// Some may be played only a few times a day.
TutorialTest CanPlayChapter(const std::string& id) {
    return All({HasUnlockChapter(id),
                [id](const Situation& now) { return now.levels.FindChapterById(id)->RemainCount() != 0; }});
}
TutorialTest HasPassQuest(std::string id) {
    return [id = std::move(id)](const Situation& now) {
        const QuestEntity* const quest = now.player.MyQuests().Find(id);
        return quest && quest->WinCount > 0;
    };
}

// None while the player hasn't met him.
const HeroEntity* HeroOf(const Situation& now, const char* id) {
    const auto* const hero = now.player.MyHeroes().Find(id);
    return hero ? hero->get() : nullptr;
}
bool HasHero(const Situation& now, const char* id, int level, int rank) {
    const HeroEntity* const hero = HeroOf(now, id);
    return hero && hero->Level >= level && hero->Rank >= rank;
}

// Nobody rises above the player's own level.
bool CanReach(const Situation& now, const char* id, int level) {
    const HeroEntity* const hero = HeroOf(now, id);
    const HeroData* const design = now.data.Heroes.Find(id);
    const HeroData::LevelData* const wanted = design ? design->Levels.Find(level) : nullptr;
    return hero && wanted && level <= now.player.Level() && now.player.Soul() >= wanted->Exp - hero->Exp;
}

bool CanNotInstillBrosk(const Situation& now) {
    const HeroEntity* const hero = HeroOf(now, BROSK_ID);
    return !hero || !CanReach(now, BROSK_ID, hero->Level + 1);
}
bool HasLv4Brosk(const Situation& now) { return HasHero(now, BROSK_ID, 4, 0); }
bool CannotInstillTamsel(const Situation& now) { return HasHero(now, TAMSEL_ID, 7, 0) || !CanReach(now, TAMSEL_ID, 7); }

bool HasRank3Dobrel(const Situation& now) { return HasHero(now, DOBREL_ID, 0, 3); }
bool CanEvolveDobrelToRank3(const Situation& now) {
    const HeroData* const design = now.data.Heroes.Find(DOBREL_ID);
    const auto* const steps = design ? design->Ranks.Find(3) : nullptr;
    const HeroData::RankData* const step = steps ? steps->Find(0) : nullptr;
    return HasHero(now, DOBREL_ID, 0, 2) && step && now.player.Coin() >= step->Coin &&
           std::ranges::all_of(step->RankUpItems,
                               [&](const auto& item) { return now.player.HasItem(item.first, item.second); });
}

bool HasTamsel(const Situation& now) { return HeroOf(now, TAMSEL_ID) != nullptr; }
bool HasKeepsakesOfTamsel(const Situation& now) {
    const HeroData* const design = now.data.Heroes.Find(TAMSEL_ID);
    const std::string* const keepsake = now.data.HeroIdToItemId.Find(TAMSEL_ID);
    return design && keepsake &&
           now.player.GetItemCount(*keepsake) >= now.data.Constants.MineralsToSummon(design->InitRank);
}

TutorialTest AlreadyIn(std::initializer_list<std::string> panels) {
    return [panels = std::vector(panels)](const Situation& now) {
        return std::ranges::find(panels, now.panelId) != panels.end();
    };
}

// ---- What begins a step --------------------------------------------------------------------------------------------

Step When(Trigger trigger, Step step) {
    step.TriggerCondition = trigger;
    return step;
}
// The player has come to this panel; an empty name is any.
Step On(const char* panel, Step step) {
    step.TriggerPanelId = panel;
    return When(Trigger::OnTransitionToPanelEnd, std::move(step));
}
// Lists have come to rest.
Step AfterRest(Step step) {
    step.DelayedTriggerTime = 0.4f;
    return When(Trigger::AfterSpecificTime, std::move(step));
}
Step InNextFrame(Step step) { return When(Trigger::NextFrame, std::move(step)); }
Step Unless(TutorialTest test, Step step) {
    step.skipCondition = std::move(test);
    return step;
}

// ---- Steps ---------------------------------------------------------------------------------------------------------

// Something is told; a touch anywhere goes on.
Step Tell(const char* key) {
    return {.IsShowingFigure = true,
            .TextLocalizationKey = std::string("Tutorial/") + key,
            .TextPosition = Engine::Vector2{787, 260},
            .IsMasking = true,
            .IsMaskingAll = true};
}
Step Opening(const char* key, const char* chapter = "") {
    Step step = On(kHome, Tell(key));
    step.CurrentChapterId = chapter;
    return step;
}

Step Wait(TutorialAdvanceCondition advance) { return {.AdvanceCondition = advance}; }

// Only this can be touched.
Step Touch(Target target, TutorialAdvanceCondition advance, const char* hero = "") {
    return {.IsMasking = true,
            .MaskingTarget = target,
            .MaskingTargetStringParameter = hero,
            .IsShowingIndicator = true,
            .AdvanceCondition = advance};
}
Step Touch(Region region, TutorialAdvanceCondition advance) {
    return {.IsMasking = true, .MaskingRegion = region, .IsShowingIndicator = true, .AdvanceCondition = advance};
}

Step BackToMainFromRegionQuestPanel() {
    return Unless(AlreadyIn({kHome}),
                  On(kRegionQuests, Touch(Target::RegionQuestPanelBackButton, OnTransitionToPanelStart)));
}
Step SwitchTo(const char* chapter) {
    return {.NextChapterId = chapter, .AdvanceCondition = OnMainPageChangingIllustTransitionStart};
}
Step Enter(const char* chapter = "") {
    Step step = Touch(Target::MainPagePanelEnterButton, OnTransitionToPanelStart);
    step.CurrentChapterId = chapter;
    step.IsLockingChapterSelectionButton = true;
    return step;
}
// The quest in the middle of the wheel, which doesn't turn.
Step TouchRegionQuest(const char* quest) {
    Step step = Touch(Region{{1120, 480}, {1770, 770}}, OnTransitionToPanelStart);
    step.IndicatorPosition = {1140, 660};
    step.IsBlockingRegionQuestCircularScrollDraging = true;
    step.FocusRegionQuestId = quest;
    return step;
}
Step TouchDailyQuest(const char* quest) {
    Step step = TouchRegionQuest("");
    std::swap(step.IsBlockingRegionQuestCircularScrollDraging, step.IsBlockingDailyQuestCircularScrollDraging);
    step.FocusDailyQuestId = quest;
    return step;
}

Step ScrollHeroesTo(const char* hero) {
    return {.ForceScrollingHeroSelectGridTargetHeroId = hero, .AdvanceCondition = AdvanceImmediately};
}
Step ScrollCandidatesTo(const char* hero) {
    return {.ForceScrollingFightArrangementHeroScrollTargetHeroId = hero, .AdvanceCondition = AdvanceImmediately};
}

using Steps = std::vector<Step>;

Steps operator+(Steps first, Steps then) {
    std::ranges::move(then, std::back_inserter(first));
    return first;
}
Steps TellAll(std::initializer_list<const char*> keys) {
    Steps steps;
    for (const char* key : keys) steps.push_back(Tell(key));
    return steps;
}
// Those of one name, with numbers from the first to the last.
Steps TellAll(const char* name, int first, int last) {
    Steps steps;
    for (int i = first; i <= last; ++i) steps.push_back(Tell((name + std::to_string(i)).c_str()));
    return steps;
}

// From the map or the home page to the card of a hero.
Steps GoToHero(const char* openingKey, const char* hero, TutorialAdvanceCondition advance) {
    return {BackToMainFromRegionQuestPanel(),
            Opening(openingKey),
            Touch(Target::HeroPanelButton, OnTransitionToPanelStart),
            On(kHeroes, Wait(AdvanceImmediately)),
            AfterRest(ScrollHeroesTo(hero)),
            InNextFrame(Touch(Target::HeroSelectionPanelCard, advance, hero))};
}

// ---- The lessons ---------------------------------------------------------------------------------------------------

constexpr Region kOrb{{1190, 54}, {1486, 350}}, kRankTab{{1640, 350}, {1890, 545}}, kRankUp{{1360, 40}, {1700, 230}},
    kYes{{966, 244}, {1390, 386}}, kBack{{20, 900}, {200, 1070}}, kBlackPlace{{566, 500}, {866, 800}};

MetagameTutorialData FirstMetagame() {
    Step naming = Wait(AdvanceImmediately);
    naming.IsShowingPlayerNamePanel = true;
    return {.Id = "FirstMetagame",
            .activeCondition = {},
            .autoCompleteCondition = HasPassQuest("1001"),
            .Steps = Steps{Opening("step2-1")} + TellAll({"step2-2", "step2-3", "step2-3-1"}) +
                     Steps{naming, Wait(OnSetPlayerName)} +
                     TellAll({"step2-3-3", "step2-4", "step2-5", "step2-6", "step2-7", "step2-7-1", "step2-8",
                              "step2-9", "step2-10", "step2-10-1", "step2-11", "step2-12"}) +
                     Steps{Enter("1"), On(kRegionQuests, TouchRegionQuest("1001")),
                           On(kTeam, Touch(Target::IdleBall, OnEnterQuest))}};
}

MetagameTutorialData Instill() {
    Step lend = Touch(kOrb, OnLevelUp);
    lend.TextLocalizationKey = "Tutorial/step4-5";
    lend.TextPosition = {700, 120};
    lend.IsUsePreferredTextWidth = true;
    lend.IndicatorPosition = {1310, 190};
    return {.Id = "InstillTutorial",
            .activeCondition = HasPassQuest("1002"),
            .autoCompleteCondition = Any({CanNotInstillBrosk, HasLv4Brosk}),
            .Steps = GoToHero("step4-1", BROSK_ID, OnTransitionToPanelStart) + Steps{On(kHero, lend)} +
                     TellAll({"step4-6", "step4-7"})};
}

MetagameTutorialData RankUp() {
    Step openTab = Touch(kRankTab, OnSwitchToRankUpPanel);
    openTab.IndicatorPosition = {1640, 505};
    return {.Id = "RankUpTutorial",
            .activeCondition = All({HasPassQuest("1003"), CanEvolveDobrelToRank3}),
            .autoCompleteCondition = HasRank3Dobrel,
            .Steps = GoToHero("step5-1", DOBREL_ID, OnTransitionToPanelStart) +
                     Steps{On(kHero, openTab), Touch(kRankUp, OnRankUpStarted),
                           When(Trigger::OnRankUpEnded, Tell("step5-6"))}};
}

// It begins in the story, so that the touch on the trials changes something.
MetagameTutorialData ChallengeQuest() {
    return {.Id = "ChallengeQuest",
            .activeCondition = All({HasPassQuest("1004"), CanPlayChapter("200")}),
            .autoCompleteCondition = {},
            .Steps = Steps{BackToMainFromRegionQuestPanel(), Opening("fight-1", "1")} +
                     TellAll({"fight-2", "fight-3"}) +
                     Steps{Touch(Target::MainPagePanelChallengeButton, OnMainPageChangingIllustTransitionStart),
                           When(Trigger::OnMainPageChangingIllustTransitionEnd, Enter("200")),
                           On(kDailyQuests, TouchDailyQuest("3021"))}};
}

MetagameTutorialData Summon() {
    const auto ifShe = [](Step step) { return Unless(CannotInstillTamsel, std::move(step)); };
    return {
        .Id = "SummonTutorial",
        .activeCondition = All({HasPassQuest("1007"), Any({HasTamsel, HasKeepsakesOfTamsel})}),
        .autoCompleteCondition = HasTamsel,
        .Steps = GoToHero("step6-1", TAMSEL_ID, OnSummonHeroConfirmPopupShown) +
                 Steps{Touch(kYes, OnConfirmSummon), Tell("step6-5"), ifShe(Tell("step6-6")),
                       ifShe(InNextFrame(ScrollHeroesTo(TAMSEL_ID))),
                       ifShe(InNextFrame(Touch(Target::HeroSelectionPanelCard, OnTransitionToPanelStart, TAMSEL_ID))),
                       ifShe(On(kHero, Touch(kOrb, OnLevelUpTo7))), ifShe(Touch(kBack, OnTransitionToPanelStart))}};
}

MetagameTutorialData TeamComposition() {
    const auto onTheWay = [](Step step) { return Unless(AlreadyIn({kHome, kRegionQuests}), std::move(step)); };
    return {.Id = "TeamCompositionTutorial",
            .activeCondition = All({HasPassTutorial("SummonTutorial"), HasPassQuest("1007")}),
            .autoCompleteCondition = HasPassQuest("1008"),
            .Steps = {onTheWay(On("", Wait(AdvanceImmediately))),
                      onTheWay(AfterRest(Touch(Target::IdleBall, OnTransitionToPanelStart))),
                      Unless(AlreadyIn({kRegionQuests}), On(kHome, Enter("2"))), On(kRegionQuests, Tell("step7-1")),
                      TouchRegionQuest("1008"), On(kTeam, Tell("step7-5")),
                      Touch(kBlackPlace, OnClickTeamCompositionBlack), InNextFrame(ScrollCandidatesTo(TAMSEL_ID)),
                      InNextFrame(Touch(Target::FightArrangementCard, OnReplaceHero, TAMSEL_ID)), Tell("step7-8"),
                      Touch(Target::FightArrangementMyAssistant, OnClickTeamCompositionMyAssistant),
                      ScrollCandidatesTo(LATE_ASSISTANT_ID),
                      InNextFrame(Touch(Target::FightArrangementCard, OnReplaceHero, LATE_ASSISTANT_ID)),
                      Tell("step7-12")}};
}

MetagameTutorialData FirstGashaponHint() {
    Step slide = Wait(OnHoverOnAllSummonStones);
    slide.TextLocalizationKey = "Tutorial/first-gashapon-hint";
    slide.TextPosition = {787, 260};
    slide.SlideIndicatorPosition = {500, 300};
    return {.Id = "FirstGashaponHint",
            .activeCondition = [](const Situation& now) { return now.trigger == Trigger::OnClickTenRollButton; },
            .autoCompleteCondition = HasPassTutorial("FirstGashaponHint"),
            .Steps = {When(Trigger::OnClickTenRollButton, Wait(AdvanceImmediately)), On(kSummoned, slide),
                      Wait(AdvanceImmediately)}};
}

MetagameTutorialData Gashapon() {
    Step goThere = Touch(Target::GashaponButton, OnTransitionToPanelStart);
    goThere.IsSupressGashponConfirmationOnceAndSetPriceToZero = true;
    goThere.GashaponPackId = "1";
    Step touchStone = Wait(OnHoverOnAllSummonStones);
    touchStone.IsShowingIndicator = true;
    touchStone.IndicatorPosition = {870, 530};
    return {.Id = "GashaponTutorial",
            .activeCondition = HasPassQuest("1012"),
            .autoCompleteCondition = HasFlag("tutorialSummon"),
            .Steps = {BackToMainFromRegionQuestPanel(), Opening("step8-2"), Tell("step8-3"), goThere,
                      On(kSummon, Wait(AdvanceImmediately)),
                      AfterRest(Touch(Target::RollGashaponButton, OnTransitionToPanelStart)), On(kSummoned, touchStone),
                      Wait(OnTransitionToPanelStart),
                      On(kSummonSummary, Touch(Target::GashaponSummaryExitButton, OnTransitionToPanelStart)),
                      On(kSummon, Tell("step8-6")), Tell("step8-7"), Tell("step8-8")}};
}

// The way from one chapter into the next one.
MetagameTutorialData NextRegion(const char* id, int chapter, const char* openingKey, const Steps& talk) {
    const std::string next = std::to_string(chapter + 1);
    return {.Id = id,
            .activeCondition = HasUnlockChapter(next),
            .autoCompleteCondition = HasUnlockChapter(std::to_string(chapter + 2)),
            .Steps = Steps{BackToMainFromRegionQuestPanel(), Opening(openingKey, std::to_string(chapter).c_str())} +
                     talk + Steps{SwitchTo(next.c_str()), Enter()}};
}

}  // namespace

MetagameTutorialDataArchive::MetagameTutorialDataArchive()
    : DataList{
          FirstMetagame(),
          Instill(),
          RankUp(),
          ChallengeQuest(),
          Summon(),
          TeamComposition(),
          FirstGashaponHint(),
          Gashapon(),
          NextRegion("RegionTutorial", 1, "region-2", TellAll("region-", 3, 8) + TellAll("region-", 12, 14)),
          {.Id = "Region2IntermediateStoryTutorial",
           .activeCondition = HasPassQuest("1019"),
           .autoCompleteCondition = HasPassQuest("1020"),
           .Steps = Steps{BackToMainFromRegionQuestPanel(), Opening("region2-2")} + TellAll("region2-", 3, 13) +
                    Steps{Enter("2")}},
          NextRegion("RegionTutorial2to3", 2, "region3-2", TellAll("region3-", 3, 6)),
          NextRegion("RegionTutorial3to4", 3, "region4-2", TellAll("region4-", 3, 13)),
          NextRegion("RegionTutorial4to5", 4, "region5-3", TellAll("region5-", 4, 9)),
          NextRegion("RegionTutorial5to6", 5, "region6-3", TellAll("region6-", 4, 10)),
          NextRegion("RegionTutorial6to7", 6, "region7-3", TellAll("region7-", 4, 9)),
          NextRegion("RegionTutorial7to8", 7, "region8-3", TellAll("region8-", 4, 8)),
          NextRegion("RegionTutorial8to9", 8, "region9-3", TellAll("region9-", 4, 11)),
      } {}

}  // namespace Tavrin::Omber::Tutorial::Metagame
