#include <atomic>

#include "Page.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

static std::atomic<std::size_t> allocations = 0;

#if __has_feature(address_sanitizer)

// It brings an own operator new, which sees more than one of ours.
static const int hooked = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});

#else

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

#endif

namespace Engine {
namespace {

using IdlePageTest = Page;

TEST_F(IdlePageTest, AllocatesNothing) {
    auto* view = Make<ScrollView>("view", canvas, {0, 0, 500, 500});
    SceneObject* content = Box("content", &view->Object(), {0, 0, 500, 500});
    view->SetContent(content->Rect());
    content->AddComponent<RectMask>();
    content->AddComponent<VerticalLayout>();
    content->AddComponent<SizeFitter>()->SetVertical(FitMode::Preferred);
    for (int i = 0; i < 20; ++i) {
        auto* row = Make<Button>("row", content, {0, 0, 400, 40});
        row->Object().AddComponent<LayoutElement>()->SetPreferredHeight(40);
        Make<Label>("text", &row->Object(), {0, 0, 400, 40})->SetText("Soup of the day");
    }
    auto* field = Make<InputField>("field", canvas, {600, 0, 200, 40});
    field->Use(*Make<Label>("label", &field->Object(), {0, 0, 200, 40}), false, false);
    app.PointerMove(250, 250);
    app.Frames(5);
    const std::size_t before = allocations;
    app.Frames(100);
    EXPECT_EQ(allocations - before, 0u);
}

}  // namespace
}  // namespace Engine
