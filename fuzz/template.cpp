/*
 * Reads the input as a template, copies its root into a running app, then writes the copy and
 * reads that again. Holder brings nested nodes, references and bound calls into what a template
 * can contain.
 */
#include "Everything.h"
#include "engine/core/Error.h"
#include "engine/scene/BoundCall.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct Holder : Component {
    Fuzz::Branch branch;
    Ref<Holder> other;
    std::vector<Ref<SceneObject>> objects;
    std::vector<BoundCall> calls;
    void Fields(FieldVisitor& v) override {
        v("branch", branch);
        v("other", other);
        v("objects", objects);
        v("calls", calls);
    }
};

}  // namespace

// Whatever can be read can be copied, written and read again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // Registers Holder once, before the first template is read.
    static TestApp app([](Registry& classes) { classes.Add<Holder>(); });
    try {
        const auto file = ReadTemplate({reinterpret_cast<const char*>(data), size}, "fuzz");
        SceneObject* copy = Instantiate(&file->Root());
        ReadTemplate(WriteTemplate(*copy), "fuzz");
        // The app is shared by all runs, so the copy must not stay behind.
        Destroy(copy);
        app.Frames(1);
    } catch (const Exception&) {
    }
    return 0;
}
