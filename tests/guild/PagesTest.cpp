#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "guild/common/GuildElementListPagePresenter.h"

namespace {

using namespace Tavrin::Omber::GUI::Guild;
using Tavrin::Tessel::MonadPtr;
using Tavrin::Tessel::Routine;
namespace Monad = Tavrin::Tessel::Monad;

struct Guest {
    std::string id;
    const std::string& Id() const { return id; }
    friend bool operator==(const Guest&, const Guest&) = default;
};

// A list of guests, "1" to "n", each of whose answers takes two frames.
struct Guests : IGuildElementListContentProvider<Guest> {
    std::vector<Guest> all;
    std::string refusal;
    int pagesAsked = 0;

    explicit Guests(int count) {
        for (int i = 1; i <= count; ++i) all.push_back({std::to_string(i)});
    }
    template <class T>
    MonadPtr<T> Later(std::function<T()> answer) {
        return Monad::Do<T>([=, this](Tavrin::Tessel::IReturn<T>& ret) -> Routine {
            for (int i = 0; i < 2; ++i) co_yield Tavrin::Tessel::NextFrame;
            refusal.empty() ? ret.Accept(answer()) : ret.Fail(Engine::MakeError(refusal));
        });
    }
    MonadPtr<GuildElementListNumberInfo> GetNumberInfo() override {
        return Later<GuildElementListNumberInfo>(
            [this] { return GuildElementListNumberInfo{static_cast<int>(all.size()), 99}; });
    }
    MonadPtr<std::vector<Guest>> GetElements(int page, int size) override {
        ++pagesAsked;
        return Later<std::vector<Guest>>([=, this] {
            const auto begin = std::min<std::size_t>(static_cast<std::size_t>(page * size), all.size());
            const auto end = std::min<std::size_t>(begin + static_cast<std::size_t>(size), all.size());
            return std::vector(all.begin() + static_cast<long>(begin), all.begin() + static_cast<long>(end));
        });
    }
};

// Shows rows and arrows as a line: "< 4 5 6 2/3 >". Each change takes a frame.
struct Table : IGuildElementListPageView<Guest>, IGuildChangePageView {
    std::vector<std::string> rows;
    int page = 0, pages = 0, added = 0;
    bool isLoading = false, hasLeft = true, hasRight = true;

    IGuildChangePageView& Pages() override { return *this; }
    Routine AddElement(Guest guest) override {
        ++added;
        rows.push_back(guest.id);
        co_yield Tavrin::Tessel::NextFrame;
    }
    Routine RemoveElement(int index) override {
        rows.erase(rows.begin() + index);
        co_yield Tavrin::Tessel::NextFrame;
    }
    Routine ClearElements() override {
        rows.clear();
        co_yield Tavrin::Tessel::NextFrame;
    }
    void SetCurrentPageNum(int number) override { page = number; }
    void SetTotalPageNum(int number) override { pages = number; }
    void EnableArrowButton(ArrowType type) override { (type == ArrowType::Left ? hasLeft : hasRight) = true; }
    void DisableArrowButton(ArrowType type) override { (type == ArrowType::Left ? hasLeft : hasRight) = false; }
    void ShowLoadingIconMid() override { isLoading = true; }
    void HideLoadingIconMid() override { isLoading = false; }

    std::string Seen() const {
        std::string line = hasLeft ? "< " : "";
        for (const auto& row : rows) line += row + " ";
        line += std::to_string(page) + "/" + std::to_string(pages);
        return line + (isLoading ? " loading" : "") + (hasRight ? " >" : "");
    }
};

struct GuildPagesTest : testing::Test {
    Engine::TestApp app;
    Table table;
    Guests guests{7};
    GuildElementListPagePresenter<Guest> presenter{3, table, guests};
    MonadPtr<Tavrin::Tessel::None> visit = presenter.Run();
    Tavrin::Tessel::Executor work;

    void SetUp() override {
        work.Add(visit->Do());
        presenter.UpdatePage();
        Wait();
    }
    void TearDown() override { work.Clear(); }
    std::string Wait(int frames = 20) {
        for (int i = 0; i < frames; ++i) work.Resume(0.1f);
        return table.Seen();
    }
};

TEST_F(GuildPagesTest, TurnsWithinTheList) {
    EXPECT_EQ(table.Seen(), "1 2 3 1/3 >");
    table.OnEnterNextPage.Raise();
    table.OnEnterNextPage.Raise();
    EXPECT_EQ(Wait(), "< 4 5 6 2/3 >") << "the second press came while the page was asked for";
    table.OnEnterNextPage.Raise();
    EXPECT_EQ(Wait(), "< 7 3/3");
    guests.all.resize(5);
    presenter.UpdatePage();
    EXPECT_EQ(Wait(), "< 4 5 2/2") << "the page that was here is gone";
    guests.all.clear();
    presenter.ResetPage();
    EXPECT_EQ(Wait(), "1/1");
}

TEST_F(GuildPagesTest, WhoLeavesIsReplacedByTheNext) {
    table.OnEnterNextPage.Raise();
    Wait();
    const auto leave = [&](const std::string& id) {
        std::erase(guests.all, Guest{id});
        table.added = 0;
        presenter.RemoveOne(id);
        return Wait() + " +" + std::to_string(table.added);
    };
    EXPECT_EQ(leave("5"), "< 4 6 7 2/2 +1") << "the next page's only one has moved up";
    EXPECT_EQ(leave("nobody"), "< 4 6 7 2/2 +3") << "who isn't on the page any more";
    EXPECT_EQ(leave("4"), "< 6 7 2/2 +0");
    EXPECT_EQ(leave("6"), "< 7 2/2 +0");
    EXPECT_EQ(leave("7"), "1 2 3 1/1 +3") << "the page is gone";
    guests.all.insert(guests.all.end(), {{"a"}, {"b"}});
    std::erase(guests.all, Guest{"1"});
    EXPECT_EQ(leave("2"), "3 a b 1/1 +3") << "more has changed than this";
}

TEST_F(GuildPagesTest, ClearsAfterWhatIsAskedFor) {
    table.OnEnterNextPage.Raise();
    Wait(1);
    presenter.ClearPage();
    EXPECT_EQ(Wait(), "1/1");
}

TEST_F(GuildPagesTest, EndsWhenItIsToldOrCantGoOn) {
    presenter.Interrupt();
    EXPECT_EQ(Wait(), "1/3 >");
    EXPECT_TRUE(work.Empty());
    EXPECT_FALSE(visit->Error());
    EXPECT_FALSE(table.OnEnterNextPage.HasHandlers());

    GuildElementListPagePresenter<Guest> other(3, table, guests);
    visit = other.Run();
    guests.refusal = "GONE";
    work.Add(visit->Do());
    other.UpdatePage();
    EXPECT_EQ(Wait(), "1/1") << "neither rows nor a loading sign";
    EXPECT_TRUE(work.Empty());
    ASSERT_TRUE(visit->Error());
    EXPECT_EQ(visit->Error()->Text(), "GONE");
}

}  // namespace
