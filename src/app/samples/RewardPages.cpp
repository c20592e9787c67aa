/*
 * Shows a mailbox and a mission list made from the item and mission tables, and answers a letter
 * read or a reward claimed with the displays that follow. Each page builds its list once, connects
 * a handler that finds the entry by its id, and lets that handler add a routine which plays the
 * displays one after another. The treasure shown is taken from the item table, not from the entry
 * that was chosen.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "metagame/home/MailboxPanel.h"
#include "metagame/home/MissionPanel.h"

namespace Tavrin::Omber {

using GUI::MailElementViewData;
using GUI::MissionViewData;
using Tessel::Routine;

namespace {

// One of each thing that the player has, as if it had been in a chest.
ItemPack Found(const PageStage& stage) {
    ItemPack found;
    // Takes the first three items of category None in the table's order. With fewer of them the
    // pack is smaller, down to empty.
    for (const auto& [id, item] : stage.Services().data.Items) {
        if (found.size() < 3 && item.Category == ItemCategory::None) found.Add(id, {id, item.Rank});
    }
    return found;
}

// The mail is taken by value because the routine goes on after the handler that started it has
// returned. Stage and view are references and must outlive it.
Routine Read(const PageStage& stage, GUI::MailboxPanel& view, MailElementViewData mail) {
    co_yield view.ReadMail(mail);
    if (mail.isTreasure) co_yield view.DisplayTreasureContent(Found(stage));
}

Routine Take(const PageStage& stage, GUI::MissionPanel& view, MissionViewData mission) {
    // Each display is awaited, so reward, treasure and level never overlap. The levels 17 and 18
    // are fixed samples.
    co_yield view.DisplayGetRewardContent(mission);
    co_yield view.DisplayTreasureContent(Found(stage));
    co_yield view.ShowLevelUp(17, 18);
}

}  // namespace

// A letter for each thing that there is.
Routine RunMailboxPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    auto& view = *page.Get<GUI::MailboxPanel>();
    std::vector<MailElementViewData> mails;
    for (const auto& [id, item] : stage.Services().data.Items) {
        // The size is read before the letter is added, so it equals the letter's index: 0 and 3
        // are read, 1, 2, 4 and 5 unread. The item's rank serves as the count of the attachment.
        mails.push_back({.id = id,
                         .title = item.Name,
                         .content = "I found this. Is it yours?",
                         .isUnread = mails.size() % 3 > 0,
                         .attachmentType = id,
                         .attachmentCount = item.Rank,
                         .iconKey = item.IconKey,
                         .date = app.Clock().UtcNow(),
                         .isTreasure = item.Category == ItemCategory::Treasure});
    }
    Engine::Connections connections;
    // The found letter is used without a check, so the view must send back an id from this list.
    view.OnReadingMail.Connect(connections, [&](const std::string& id) {
        stage.Work.Add(Read(stage, view, *std::ranges::find(mails, id, &MailElementViewData::id)));
    });
    co_yield Tessel::NextFrame;  // the page has found its sizes
    view.DisplayEmails(mails);
    stage.Work.Add(view.Enter());
    co_yield stage.Run();
}

// All missions, each third of them done.
Routine RunMissionsPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    auto& view = *page.Get<GUI::MissionPanel>();
    std::vector<MissionViewData> missions;
    for (const auto& [id, mission] : stage.Services().data.Missions) {
        // Order 3 gives progress 1 of 3, order 4 gives 2, and order 5 gives 3, which is done. The
        // category is the id up to its first underscore, or the whole id without one. Each step of
        // the order adds 40000 seconds, so order 3 has 33 hours and 20 minutes left.
        missions.push_back({.MissionId = id,
                            .Order = mission.Order,
                            .Category = id.substr(0, id.find('_')),
                            .CurrentProgress = mission.Order % 3 + 1,
                            .TargetProgress = 3,
                            .RewardFigureName = stage.Services().data.Items.At(mission.ItemId).IconKey,
                            .RewardItemKey = mission.ItemId,
                            .RewardCount = mission.RewardCount,
                            .TimeLeft = Engine::TimeSpan::FromSeconds(mission.Order * 40000)});
    }
    // Sorted by the view data's own comparison, before the view gets the list. The handler
    // searches by id and doesn't depend on the order.
    std::ranges::sort(missions, std::less<>());
    Engine::Connections connections;
    view.OnGetMissionReward.Connect(connections, [&](const std::string&, const std::string& id) {
        stage.Work.Add(Take(stage, view, *std::ranges::find(missions, id, &MissionViewData::MissionId)));
    });
    co_yield Tessel::NextFrame;  // the page has found its sizes
    view.UpdateMissionList(missions);
    stage.Work.Add(view.Enter());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
