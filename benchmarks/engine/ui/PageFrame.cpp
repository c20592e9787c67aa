/*
 * Measures frames of a page of buttons, when nothing changes and when every text does. The
 * constructor of Buttons builds the page, writes the texts and runs three frames, so a measurement
 * starts with a page that has been through its first frames. The labels and rectangles are kept in
 * lists, which let the other side of each ratio reach them without a frame.
 */
#include "Ratio.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"

using namespace Engine;

namespace {

// 150 buttons in rows, each with an icon and a text.
struct Buttons {
    // Declared first, so that it exists before the constructor creates objects and goes only after
    // the lists that point to them.
    TestApp app;
    std::vector<Label*> labels;
    std::vector<RectTransform*> rects;

    Buttons() {
        SceneObject* canvas = SceneObject::Create("canvas", nullptr, Space::Rect);
        canvas->AddComponent<Canvas>();
        auto* column = canvas->AddComponent<VerticalLayout>();
        column->SetExpands(true, true);
        for (int i = 0; i < 15; ++i) {
            SceneObject* row = SceneObject::Create("row", canvas);
            row->AddComponent<HorizontalLayout>()->SetExpands(true, true);
            for (int k = 0; k < 10; ++k) AddButton(row);
        }
        Write("Soup");
        app.PointerMove(600, 300);
        app.Frames(3);
    }

    void AddButton(SceneObject* row) {
        SceneObject* button = SceneObject::Create("button", row);
        button->AddComponent<Image>();
        button->AddComponent<Button>();
        button->AddComponent<HorizontalLayout>();
        SceneObject* icon = SceneObject::Create("icon", button);
        icon->AddComponent<Image>();
        icon->AddComponent<LayoutElement>()->SetPreferredWidth(20);
        SceneObject* label = SceneObject::Create("label", button);
        labels.push_back(label->AddComponent<Label>());
        // Three for each button, 450 in all.
        rects.insert(rects.end(), {button->Rect(), icon->Rect(), label->Rect()});
    }

    void Write(const char* text) {
        for (Label* label : labels) label->SetText(text);
    }
};

}  // namespace

// A frame in which nothing changes, against reading where each rectangle of the page stands.
RATIO(interface_idle) {
    Buttons page;
    return CostRatio([&] { page.app.Frames(1); },
                     [&] {
                         for (const RectTransform* rect : page.rects) Keep(rect->WorldCorners());
                     });
}

// A frame in which every text is new, against setting the texts alone.
RATIO(interface_texts) {
    Buttons page;
    bool other = false;
    return CostRatio(
        [&] {
            // The page starts with "Soup", so the first call writes "Bread" and each later one the
            // other word. Were a text the same as before, the frame could have less to do.
            page.Write((other = !other) ? "Bread" : "Soup");
            page.app.Frames(1);
        },
        [&] {
            for (const Label* label : page.labels) Keep(label->Measure("Bread", 80, 30).PreferredSize());
        });
}
