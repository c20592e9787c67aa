#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "async/executors/Coroutine.h"
#include "async/executors/RoutineFunction.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

using Tessel::Routine;

// What stands in a line of a script for the places of its word's form, in their order.
class ScriptLine {
public:
    explicit ScriptLine(std::vector<std::string> places = {}) : _places(std::move(places)) {}
    const std::string& Text(std::size_t place) const { return _places[place]; }
    float Number(std::size_t place) const;

private:
    std::vector<std::string> _places;
};

// Plays a running program line by line, without anybody at it. Empty lines and those that begin with # say nothing.
// "play ways/home" stands for the lines of that file, which lies beside the script's own or in a folder above.
class Script {
public:
    Script();
    Script(const Script&) = delete;
    Script& operator=(const Script&) = delete;

    // What a word does, over as many frames as it takes. It throws what is wrong, and that ends the run.
    using Word = Tessel::RoutineFunction<ScriptLine>;
    // A form is what a line looks like: script.Add("message NAME", [](ScriptLine line) -> Routine { ... }). Small words
    // stand for themselves, large ones for a value: SECONDS, SEED, X, Y and COUNT for a number, TEXT for the rest of
    // the line, all others for a name, in quotes when it has blanks.
    void Add(std::string_view form, Word word);
    // All forms, a line each, for a program's usage.
    std::string Forms() const;

    // Throws what isn't understood, with the file's name and the line.
    void Read(const std::string& file, std::string_view text);
    // Whether a word occurs in it.
    bool Has(std::string_view word) const;

    // Steps the program until the script is over. False: it is to be started anew, and the script goes on there. Throws
    // what went wrong, with file and line.
    bool Play(Engine::App& app);

    // Frames are as long as for a player. Otherwise they all have the same length, and follow each other without a
    // pause, except while the program waits for the world.
    bool isLive = false;

    // Others play at the same time, each at his own pace: what comes from them may take as long as they need.
    bool hasCompany = false;
    // Is told each line before it is played.
    std::function<void(const std::string& line)> onLine;

    // For words.
    // The rest of the line keeps the pace of the world.
    void KeepPace() { _keepsPace = true; }
    std::string pictures = "build/shots";  // the folder for those that are taken
    void TakePicture(const std::string& name) const;
    Engine::App& App() const { return *_app; }
    // The program has ended, or is about to; the line goes on in a new one. Between the two, something may happen to
    // its files.
    void StartAnew(std::function<void()> between = {}) {
        _startsAnew = true;
        _between = std::move(between);
    }
    // For whoever plays it, once the old program is gone.
    void PassBetweenPrograms() {
        if (const auto between = std::exchange(_between, nullptr)) between();
    }

private:
    struct Form {
        std::vector<std::string> parts;
        Word word;
    };
    struct Line {
        std::string place, text;  // "file:number"
        const Form* form;
        ScriptLine places;
    };

    void Read(const std::string& file, std::string_view text, int depth);
    const Form* FormOf(std::string_view text, ScriptLine& places) const;
    std::string Expected(std::string_view word) const;
    // False once the last line has ended.
    bool Step();

    std::vector<std::unique_ptr<Form>> _forms;
    std::vector<Line> _lines;
    std::size_t _next = 0;  // the line after the present one
    Engine::App* _app = nullptr;
    bool _startsAnew = false, _keepsPace = false;
    std::function<void()> _between;
    std::unique_ptr<Tessel::Coroutine> _running;
};

// What a finger, the keyboard and a patient eye can do, and the device: "message" stands for one of its native part,
// and "restart" leaves the program and starts it again for the same player.
void AddCommonWords(Script& script);

}  // namespace Tavrin::Omber
