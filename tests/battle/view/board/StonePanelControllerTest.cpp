#include "battle/view/board/StonePanelController.h"

#include <gtest/gtest.h>

#include "async/executors/Coroutine.h"
#include "battle/model/stones/StonePanel.h"
#include "battle/view/board/AssistantNeedPlayerSelectStoneInputLogic.h"

namespace GamePlay {
namespace {

using namespace BattleModel;
using Engine::Vector3;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

constexpr auto G = StoneType::Gold, B = StoneType::Black, W = StoneType::White;

// A stone's picture, which breaks in two frames.
struct Picture : Engine::Referable, IButtonView, IButtonMovement {
    ButtonState state = ButtonState::Normal;
    ButtonPositionState place = ButtonPositionState::Single;
    Stone content;
    Vector3 position;
    bool isShaken = false;

    ButtonState CurrentState() const override { return state; }
    bool IsPicked() const override { return state == ButtonState::Picked; }
    void SetButtonState(ButtonState next) override { state = next; }
    void SetPositionState(ButtonPositionState next) override { place = next; }
    void SetContent(const Stone& stone) override { content = stone; }
    void SetColliderOn(bool) override {}
    Routine DestroyButton() override { return Destroy(*this); }
    Routine ShakeCoroutine() override { return Shake(*this); }
    Vector3 GetCurrentPosition() const override { return position; }
    void SetCurrentPosition(const Vector3& next) override { position = next; }

    static Routine Destroy(Picture&) {
        co_yield NextFrame;
        co_yield NextFrame;
    }
    static Routine Shake(Picture& self) {
        self.isShaken = true;
        co_return;
    }
};

class Board : public testing::Test, public Engine::Referable, public IPanelView<StoneButton>, public IMaskableUIView {
protected:
    Board() {
        controller.SetPanelView(this);
        controller.SetStoneInputLogic(std::make_shared<EraseToUseStoneInputLogic>());
        controller.SetPanel(panel);
        controller.Init(this);
    }

    void CreateButtonAt(int row, int column, std::shared_ptr<StoneButton> button) override {
        Picture& picture = *pictures.emplace_back(std::make_unique<Picture>());
        picture.position = GetStonePosition(row, column);
        button->SetButtonView(&picture);
        button->SetButtonMovement(&picture);
        button->SetTargetPosition(picture.position);
    }
    Vector3 GetStonePosition(int row, int column) const override {
        return {static_cast<float>(column), static_cast<float>(-row), 0};
    }
    void AddPanelWork(Routine) override {}
    void TriggerStoneAction(const StoneEraseData& data) override {
        erased += NameOf(data.Type) + " " + std::to_string(data.Count) + " ";
    }
    void TriggerStoneAudio(const char*) override {}
    void SetSelectingMask(bool) override {}
    ISkillInfo* SkillInfo() override { return nullptr; }
    void ShowMask(PanelMaskType) override {}
    void HideMask(PanelMaskType) override {}
    void ShowMaskImmediately(PanelMaskType) override { isMasked = true; }
    void HideMaskImmediately(PanelMaskType) override { isMasked = false; }

    // The picture that stands at a cell now.
    Picture& At(int row, int column) {
        for (const auto& picture : pictures) {
            const bool isGone = picture->state == ButtonState::Broken;
            if (!isGone && (picture->position - GetStonePosition(row, column)).Length() < 0.01f) return *picture;
        }
        throw std::runtime_error("no stone stands there");
    }
    // A letter for each stone, row by row.
    std::string Letters(char (*letterOf)(const Picture&)) {
        std::string letters;
        for (int row = 0; row < 2; ++row) {
            for (int column = 0; column < 7; ++column) letters += letterOf(At(row, column));
            if (row == 0) letters += ' ';
        }
        return letters;
    }
    // By what is shown: picked P, candidate c, broken x.
    std::string States() {
        return Letters([](const Picture& picture) { return ".Pxc"[static_cast<int>(picture.state)]; });
    }
    std::string Colors() {
        return Letters([](const Picture& picture) { return NameOf(picture.content.StoneType())[0]; });
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) controller.Update(1 / 60.0f);
    }

    std::vector<std::unique_ptr<Picture>> pictures;
    std::string erased;
    bool isMasked = false;
    std::shared_ptr<StonePanel> panel = std::make_shared<StonePanel>(std::make_unique<TutorialStoneGenerator>(
        TutorialStoneGenerator::Pattern{{G, G, B, G, G, W, W, B}, {G, G, B, G, B, W, W, G}}));
    StonePanelController controller{7, 2};
};

TEST_F(Board, CanBeginWithStonesToTryOut) {
    pictures.clear();
    StonePanelController other{7, 2};
    other.SetPanelView(this);
    other.SetPanel(panel);
    other.OverwriteInitialBoard({{W, Effect::Tomb}, {B, Effect::Normal}});
    other.Init(this);
    EXPECT_EQ(Colors(), "WBBGGWW GGBGBWW");
    EXPECT_EQ(At(0, 0).content.AttachedEffect(), Effect::Tomb);
    EXPECT_EQ(panel->GetStoneType(0, 1), B);
}

TEST_F(Board, ClosingItEndsThePress) {
    controller.ButtonDown(0, 0);
    controller.SetClickable(false);
    EXPECT_EQ(States(), "....... .......");
    controller.SetClickable(true);
    controller.ButtonUp(0, 0);
    EXPECT_EQ(erased, "");
}

TEST_F(Board, CandidatesAreThoseOfTheFirstStone) {
    struct {
        int row, column;
        const char* states;
    } const cases[] = {
        {0, 0, "Pc..... cc....."},  // a square is possible
        {0, 3, "...Pc.. ...c..."},  // the diagonal is black
        {1, 4, "....... ....P.."},  // alone
        {0, 6, ".....cP .....cc"},  // at the edge
    };
    for (const auto& each : cases) {
        controller.ButtonDown(each.row, each.column);
        EXPECT_EQ(States(), each.states);
        EXPECT_TRUE(isMasked);
        controller.OutOfPanelBoundary();
        controller.ButtonUp(each.row, each.column);
        EXPECT_EQ(States(), "....... .......");
        EXPECT_FALSE(isMasked);
    }
    EXPECT_EQ(erased, "");

    controller.ButtonDown(0, 0);
    controller.HoverEnter(0, 1);
    EXPECT_EQ(States(), "PP..... cc.....");
    EXPECT_EQ(At(0, 0).place, ButtonPositionState::Left);
    controller.HoverEnter(1, 1);
    EXPECT_EQ(States(), "PP..... PP.....");
    EXPECT_EQ(At(1, 1).place, ButtonPositionState::DownRight);
}

TEST_F(Board, StonesBreakAndThenOthersSlideIn) {
    controller.ButtonDown(0, 3);
    controller.HoverEnter(0, 4);
    controller.ButtonUp(0, 3);
    EXPECT_EQ(erased, "Gold 2 ");
    EXPECT_TRUE(controller.IsMoving());
    Frames(1);
    controller.ButtonDown(1, 0);  // isn't heard
    EXPECT_FALSE(controller.IsPressed());
    Frames(3);
    EXPECT_FALSE(controller.IsMoving());
    // They still slide, and can be touched.
    controller.ButtonDown(1, 0);
    controller.ButtonUp(1, 0);
    EXPECT_EQ(erased, "Gold 2 Gold 1 ");
    Frames(60);
    EXPECT_EQ(Colors(), "GGBWWBB GBGBWWG");
}

TEST_F(Board, NothingLocksIt) {
    controller.ButtonDown(0, 0);
    controller.LosePress();
    EXPECT_EQ(States(), "....... .......");
    EXPECT_FALSE(controller.IsPressed());

    // A friend's skill recolours one of two stones that are being picked, and takes them away. The finger may be faster
    // than the board.
    const auto pickPairWhile = [&](const StoneAction& skill, int frames) {
        controller.ButtonDown(0, 0);
        controller.HoverEnter(0, 1);
        EXPECT_TRUE(panel->ExecuteStoneAction(skill));
        Frames(frames);
        controller.ButtonUp(0, 0);
        EXPECT_EQ(erased, "");
        Frames(60);
        EXPECT_EQ(States(), "....... .......");
    };
    PreselectStoneAction recolour;
    recolour.filter = Constraint::IsGold;
    recolour.changeTo = PreselectStoneAction::ChangeType::ToWhite;
    for (const int frames : {0, 1}) {
        pickPairWhile(recolour, frames);
        panel->SetStoneType(0, 0, G);
    }
    pickPairWhile(GroupEraseStoneAction(0, 0, 2, 2), 1);

    // The bar closes and opens again while somebody presses.
    controller.ButtonDown(0, 0);
    controller.SetClickable(false);
    controller.ButtonUp(0, 0);
    controller.SetClickable(true);
    controller.ButtonDown(0, 0);
    controller.ButtonUp(0, 0);
    EXPECT_EQ(erased, "Black 1 ");
}

TEST_F(Board, StonesOfTheFallenAreTombsUntilTheyAreUp) {
    controller.ChangeStonesToTombStone(W);
    Frames(1);
    EXPECT_EQ(At(0, 5).content.AttachedEffect(), Effect::Tomb);
    EXPECT_EQ(At(0, 4).content.AttachedEffect(), Effect::Normal);
    EXPECT_FALSE(controller.IsMoving());
    controller.ChangeStonesToNormalStone(W);
    Frames(1);
    EXPECT_EQ(At(0, 5).content.AttachedEffect(), Effect::Normal);
}

TEST_F(Board, AnAssistantsStonesAreTakenAndGivenBack) {
    const auto pick = std::make_shared<AssistantStoneAction>();
    pick->Count = 2;
    pick->Filter = Constraint::IsNotBlack;
    const auto tap = [&](int row, int column) {
        controller.ButtonDown(row, column);
        controller.ButtonUp(row, column);
    };
    controller.SwitchToAssistantSelect(std::make_shared<AssistantNeedPlayerSelectStoneInputLogic>(pick));
    tap(0, 0);
    tap(0, 2);  // black
    Frames(1);
    EXPECT_TRUE(At(0, 2).isShaken);
    tap(1, 5);
    tap(0, 1);  // one too many
    EXPECT_EQ(States(), "P...... .....P.");
    EXPECT_TRUE(pick->IsFullSelected());
    controller.ButtonDown(0, 0);
    controller.OutOfPanelBoundary();
    controller.ButtonUp(0, 0);
    EXPECT_EQ(pick->SelectedCount(), 2);
    tap(0, 0);
    EXPECT_EQ(States(), "....... .....P.");
    EXPECT_EQ(pick->SelectedCount(), 1);

    controller.ClearAllSelected(true);
    controller.EndAssistantSelect();
    tap(0, 2);
    EXPECT_EQ(erased, "Black 1 ");
}

}  // namespace
}  // namespace GamePlay
