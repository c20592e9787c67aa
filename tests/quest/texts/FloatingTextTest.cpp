#include <gtest/gtest.h>

#include "engine/render/SpriteRenderer.h"
#include "engine/testing/TestApp.h"
#include "engine/text/MeshText.h"
#include "quest/Quest.h"
#include "quest/texts/TextMeshManager.h"

namespace Tavrin::Omber::QuestGUI::FloatingText {
namespace {

using namespace Engine;

constexpr char kText[] = R"({"name": "Text",
 "components": [{"type": "FloatingText", "scaleCurve": [[0, 0.5], [1, 0.5]], "opacityCurve": [[0, 1], [1, 0]],
                 "backgroundScaleCurve": [[0, 1]], "backgroundOpacityCurve": [[0, 1]], "processTime": 1}],
 "children": [
  {"name": "Face", "components": [{"type": "MeshText"}]},
  {"name": "Back", "components": [{"type": "MeshText"}]},
  {"name": "Broken", "components": [{"type": "SpriteRenderer"}]}]})";

struct FloatingTextTest : testing::Test {
    TestApp app{RegisterQuest};
    TextMeshManager* manager = nullptr;

    FloatingTextTest() {
        manager = app.Create("Texts")->AddComponent<TextMeshManager>();
        const AssetRef<Template> text(ReadTemplate(kText, "text"), "text");
        manager->SetFloatingText(text);
    }
    void Send(std::int64_t id, int hp) {
        manager->SendFloatingTextAction(id, std::make_unique<CharacterBloodChangeFloatingTextAction>(
                                                Vector3(), hp, [](const Vector3& point, bool) { return point; }));
    }
    std::vector<std::string> Shown() {
        std::vector<std::string> texts;
        for (const FloatingText* text : app.Scenes().FindAll<FloatingText>()) {
            texts.push_back(text->Object().FindChild("Face")->Get<MeshText>()->Text());
        }
        return texts;
    }
};

TEST(FloatingTextAction, TellsWhatHasChanged) {
    EXPECT_EQ(ValueChangeToString(12), "+12");
    EXPECT_EQ(ValueChangeToString(-12), "-12");
    EXPECT_EQ(ValueChangeToString(0), "+0");
    const auto project = [](const Vector3& point, bool) { return point; };
    const auto both = CharacterDamageWithArmorFloatingTextAction({1, 0, 0}, -5, -7, true, project).EvaluateParameter();
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(both[0].ColorType, ColorType::Damage);
    EXPECT_EQ(both[0].Position, Vector3(1, 1.17f));
    EXPECT_EQ(both[1].ColorType, ColorType::ArmorDown);
    EXPECT_EQ(both[1].TargetPos, Vector3(1, 2.8f));
    EXPECT_TRUE(both[1].WithBackground && !both[0].WithBackground);
}

TEST_F(FloatingTextTest, OneBattlersTextsFollowEachOther) {
    for (const int hp : {1, 2, 3}) Send(1, -hp);
    Send(2, 9);
    app.Frames(2);
    EXPECT_EQ(Shown(), (std::vector<std::string>{"-1", "+9"})) << "the others would cover it";
    EXPECT_EQ(app.Scenes().Find<FloatingText>()->Object().FindChild("Face")->Transform().LocalScale().x, 0.5f);
    const auto* first = app.Scenes().Find<FloatingText>();
    app.Run(0.5f);
    EXPECT_EQ(Shown().size(), 4u);
    EXPECT_NEAR(first->Transform().Position().y, 2, 0.1f);
    EXPECT_FALSE(first->Object().FindChild("Broken")->Get<SpriteRenderer>()->IsEnabled());
    app.Run(1);
    EXPECT_TRUE(Shown().empty());
}

}  // namespace
}  // namespace Tavrin::Omber::QuestGUI::FloatingText
