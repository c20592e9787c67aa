#include "metagame/heroes/Heroes.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/FightArrangementPagePanel.h"
#include "metagame/heroes/HeroFigureViewController.h"
#include "metagame/heroes/HeroInformationCharacterRankUpSubPanel.h"
#include "metagame/heroes/HeroInformationIntroductionSubPanel.h"
#include "metagame/heroes/HeroInformationPanel.h"
#include "metagame/heroes/HeroInformationSkillSubPanel.h"
#include "metagame/heroes/HeroPagePanel.h"
#include "metagame/heroes/HeroRankUpContents.h"
#include "metagame/heroes/HeroSelectPanel.h"
#include "metagame/heroes/HeroSummonContent.h"
#include "metagame/heroes/HeroTeamArrangement.h"
#include "metagame/heroes/ItemSelectPanel.h"
#include "metagame/heroes/RankImageView.h"
#include "metagame/heroes/RankUpItemView.h"
#include "metagame/heroes/RigDisplayer.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "metagame/heroes/TeamCompositionViews.h"

using namespace Tavrin::Omber::GUI;

void RegisterHeroes(Engine::Registry& registry) {
    registry.Add<HeroFigureViewController>();
    registry.Add<HeroInformationTabButtons>();
    registry.Add<HeroInformationPanel>();
    registry.Add<HeroInformationIntroductionSubPanel>();
    registry.Add<HeroInformationSkillButtonView>();
    registry.Add<HeroInformationSkillSubPanel>();
    registry.Add<HeroInformationCharacterRankUpSubPanel>();
    registry.Add<HeroRankUpStrengtheningContent>();
    registry.Add<HeroRankUpSkillContent>();
    registry.Add<HeroRankUpSkinContent>();
    registry.Add<HeroRankUpStar>();
    registry.Add<RankImageView>();
    registry.Add<RankUpItemView>();
    registry.Add<RigDisplayer>();
    registry.Add<SkillSetSelectorView>();
    registry.Add<TeamCompositionBattlerUiView>();
    registry.Add<TeamCompositionAssistantUiView>();
    registry.Add<TeamCompositionTeamIndexButtonView>();
    registry.Add<TeamCompositionTeamIndexUiView>();
    registry.Add<EditTeamPanel>();
    registry.Add<FightArrangementPagePanel>();
    registry.Add<HeroPagePanel>();
    registry.Add<HeroSelectPanel>();
    registry.Add<HeroSummonContent>();
    registry.Add<DeputyLeaderNumExceedContent>();
    registry.Add<ItemSelectPanel>();
    registry.Add<HeroItemView>();
    registry.Add<HeroTeamArrangementPanel>();
}
