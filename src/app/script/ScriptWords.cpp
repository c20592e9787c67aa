/*
 * Gives a script the words that concern the program as a whole, and gathers those of the other
 * groups. Words that end the program call Quit and StartAnew and then yield, so that Play sees the
 * program quitting while the line is unfinished, returns false and resumes the line in the next
 * program.
 */
#include "app/script/ScriptWords.h"

#include <cstdio>
#include <filesystem>
#include <memory>

#include "app/Content.h"
#include "app/Main.h"
#include "app/script/Script.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/FrameTimes.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::NextFrame;

namespace {

// The next program finds what is on the disk now, whatever this one does on its way out.
Routine Kill(Script& script) {
    namespace fs = std::filesystem;
    const std::string folder = script.App().Part<Paths>().DataPath();
    // Shared, because a std::function must be copyable; the copy on disk is needed until the
    // function below has run.
    const auto kept = std::make_shared<const PassingFolder>();
    // Taken before Quit, so that nothing written on the way out gets into it.
    fs::copy(folder, kept->Path(), fs::copy_options::recursive);
    script.App().Quit();
    script.StartAnew([folder, kept] {
        // Emptied first: this copy would throw on a file that exists already, and files written
        // since would stay.
        fs::remove_all(folder);
        fs::copy(kept->Path(), folder, fs::copy_options::recursive);
    });
    co_yield NextFrame;
}

}  // namespace

void AddCommonWords(Script& script) {
    AddTouchWords(script);
    AddSightWords(script);
    AddPlayerWords(script);
    script.Add("language NAME", [&script](ScriptLine line) -> Routine {
        ChooseLanguage(script.App(), line.Text(0));
        co_return;
    });
    script.Add("message NAME", [&script](ScriptLine line) -> Routine {
        Main* const main = script.App().Part<Scenes>().Find<Main>();
        if (!main || !main->Object().Call(line.Text(0))) throw Exception("the program takes no such message");
        co_yield NextFrame;
    });
    // Unlike "kill", this keeps what the program writes while it ends.
    script.Add("restart", [&script](ScriptLine) -> Routine {
        script.App().Quit();
        script.StartAnew();
        co_yield NextFrame;
    });
    script.Add("kill", [&script](ScriptLine) { return Kill(script); });
    script.Add("stats NAME", [&script](ScriptLine line) -> Routine {
        int objects = 0;
        // The count is at least 1 after the increment, so the answer is true for each object.
        script.App().Part<Scenes>().EachObject([&](SceneObject&) { return ++objects > 0; });
        std::printf("%s: %s, %d objects\n", line.Text(0).c_str(), script.App().Part<FrameTimes>().Report().c_str(),
                    objects);
        co_return;
    });
}

}  // namespace Tavrin::Omber
