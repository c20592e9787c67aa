#include "metagame/home/Home.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/home/AnnouncementPanel.h"
#include "metagame/home/BannerPagePanel.h"
#include "metagame/home/ChallengeQuestPagePanel.h"
#include "metagame/home/ChapterCoverView.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/CircularScrollingPanel.h"
#include "metagame/home/FunctionPanel.h"
#include "metagame/home/MailInformContent.h"
#include "metagame/home/MailboxPanel.h"
#include "metagame/home/MainPageButton.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MapScrollingPanel.h"
#include "metagame/home/MissionPanel.h"
#include "metagame/home/MissionRewardInformContent.h"
#include "metagame/home/PointEventPanel.h"
#include "metagame/home/QuestButton.h"
#include "metagame/home/RegionMapController.h"
#include "metagame/home/RegionQuestPagePanel.h"

using namespace Tavrin::Omber::GUI;

void RegisterHome(Engine::Registry& registry) {
    registry.Add<AnnouncementElement>();
    registry.Add<AnnouncementPanel>();
    registry.Add<BannerElement>();
    registry.Add<BannerPagePanel>();
    registry.Add<ChallengeQuestPagePanel>();
    registry.Add<ChapterCoverView>();
    registry.Add<ChapterSelectorView>();
    registry.Add<CircularScrollingPanel>();
    registry.Add<FunctionPanel>();
    registry.Add<MailElement>();
    registry.Add<MailInformContent>();
    registry.Add<MailboxPanel>();
    registry.Add<MainPageButton>();
    registry.Add<MainPagePanel>();
    registry.Add<MapScrollingPanel>();
    registry.Add<MissionPanel>();
    registry.Add<MissionRewardInformContent>();
    registry.Add<PointEventPanel>();
    registry.Add<QuestButton>();
    registry.Add<RegionMapController>();
    registry.Add<RegionMapPOI>();
    registry.Add<RegionQuestPagePanel>();
    registry.Add<ShowMissionElement>();
    registry.Add<ShowPointEventElement>();
}
