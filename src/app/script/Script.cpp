/*
 * Turns the text of a script into a list of lines and plays them against a running program. Read
 * matches each line to the first form that fits and puts the lines of played files in place, so a
 * line that isn't understood throws before anything runs; forms must be added before that. Play
 * then alternates between Step, which resumes the present line's coroutine, and a frame of the
 * program. The position and the unfinished coroutine stay in the script between calls of Play, so
 * a line that restarts the program can go on in the next one.
 */
#include "app/script/Script.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <optional>
#include <thread>

#include "async/monads/ThreadedMonad.h"
#include "engine/assets/Bundles.h"
#include "engine/core/App.h"
#include "engine/core/Arguments.h"
#include "engine/core/Trimmed.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/render/PictureLoads.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/testing/Likeness.h"
#include "engine/text/Format.h"

namespace Tavrin::Omber {

using namespace Engine;

namespace {

constexpr float kFrame = 1.0f / 60;
constexpr std::string_view kNumbers[] = {"SECONDS", "SEED", "X", "Y", "COUNT"};
constexpr std::string_view kRestOfLine = "TEXT";
constexpr std::string_view kPlayFile = "play FILE";
constexpr int kMaxDepth = 8;  // of files that play others
// Of a picture. A line across it is more.
constexpr float kMostUnlike = 0.003f;

bool IsPlace(std::string_view part) { return part.front() >= 'A' && part.front() <= 'Z'; }

// The next word of a text, or what stands in quotes.
std::string_view TakeWord(std::string_view& text) {
    const bool isQuoted = text.starts_with('"');
    if (isQuoted) text.remove_prefix(1);
    // From "a b" c comes the word a b: once the opening quote is gone, end is 3, and one more is
    // skipped for the closing quote, which leaves c. Without a closing quote the word takes all
    // that is left, and min keeps substr within the text.
    const std::size_t end = std::min(text.find_first_of(isQuoted ? "\"" : " \t"), text.size());
    const std::string_view word = text.substr(0, end);
    text = Trimmed(text.substr(std::min(end + isQuoted, text.size())));
    return word;
}

bool IsNumber(std::string_view text) {
    try {
        // The same range as in ScriptLine::Number, so a place that passes here can be converted
        // there too.
        Arguments::ToNumber(text, -1e6f, 1e6f);
        return true;
    } catch (const ArgumentError&) {
        return false;
    }
}

// The values of a form's places; none when the text has another form.
std::optional<std::vector<std::string>> Match(const std::vector<std::string>& parts, std::string_view text) {
    std::vector<std::string> places;
    for (const std::string& part : parts) {
        if (text.empty()) return std::nullopt;
        if (part == kRestOfLine) {
            // Takes the rest as it stands, quotes included, and leaves the text empty, so TEXT
            // only works as a form's last part.
            places.emplace_back(std::exchange(text, {}));
            continue;
        }
        const std::string_view word = TakeWord(text);
        if (!IsPlace(part)) {
            if (word != part) return std::nullopt;
            continue;
        }
        if (std::ranges::find(kNumbers, part) != std::end(kNumbers) && !IsNumber(word)) return std::nullopt;
        places.emplace_back(word);
    }
    return text.empty() ? std::optional(places) : std::nullopt;
}

// The nearest file of this name: beside the other, or in a folder above. Empty: there is none.
std::string FindNear(const std::string& other, const std::string& name) {
    std::string folder = Files::FolderOf(other);
    for (;;) {
        if (std::string path = Files::JoinSafe(folder, name); Files::Exists(path)) return path;
        // At the top, FolderOf gives back its own argument, which ends the search.
        if (const std::string above = Files::FolderOf(folder); above != folder) {
            folder = above;
        } else {
            return "";
        }
    }
}

std::string Joined(const std::vector<std::string>& parts) {
    std::string text;
    for (const std::string& part : parts) text += (text.empty() ? "" : " ") + part;
    return text;
}

// Whether the program waits for something that keeps its own time.
bool IsWorldAtWork(Engine::App& app) {
    // These take real time, and frames without a pause could use up a line's patience long before
    // they are done.
    return app.Part<Http>().IsWaiting() || app.Part<Bundles>().IsOpening() || !app.Part<PictureLoads>().AreReady() ||
           Tessel::ThreadedWork::IsAwaited();
}

}  // namespace

float ScriptLine::Number(std::size_t place) const { return Arguments::ToNumber(Text(place), -1e6f, 1e6f); }

// An empty word marks the form that Read replaces with a file's lines. Such a line isn't put into
// _lines, so Step doesn't call it.
Script::Script() { Add(kPlayFile, nullptr); }

void Script::Add(std::string_view form, Word word) {
    // On the heap, because each Line keeps a pointer to its form, which must hold when _forms
    // grows.
    auto added = std::make_unique<Form>(Form{{}, std::move(word)});
    while (!form.empty()) added->parts.emplace_back(TakeWord(form));
    _forms.push_back(std::move(added));
}

std::string Script::Forms() const {
    std::string text;
    for (const auto& form : _forms) text += "\n" + std::string(22, ' ') + Joined(form->parts);
    return text;
}

void Script::TakePicture(const std::string& name) const {
    const std::string path = Files::JoinSafe(pictures, name + ".png");
    Files::CreateFolder(Files::FolderOf(path));
    const Pixels picture = _app->Part<RenderSystem>().Picture();
    SavePng(picture, path);
    std::printf("%s\n", path.c_str());
    // A window may draw in another way.
    const auto shown = _app->Part<RenderSystem>().Shown();
    // With nothing to compare, the share is 0, so *shown is only reached when there is a picture.
    // The limit is 0.3 %: a share of 0.005 throws and reads as 0.5 %. Both pictures are saved by
    // then.
    const float share = shown ? ShareUnlike(*shown, picture) : 0;
    if (share <= kMostUnlike) return;
    const std::string other = Files::JoinSafe(pictures, name + ".window.png");
    SavePng(*shown, other);
    throw Exception(Format("the window shows something else, {0}: {1:0.0} % differ", other, share * 100));
}

// What a line that begins with this word may look like.
std::string Script::Expected(std::string_view word) const {
    std::string text;
    for (const auto& form : _forms) {
        if (form->parts.front() == word) text += (text.empty() ? "\"" : " or \"") + Joined(form->parts) + "\"";
    }
    return text.empty() ? "one of:" + Forms() : text;
}

void Script::Read(const std::string& file, std::string_view text) { Read(file, text, 0); }

void Script::Read(const std::string& file, std::string_view text, int depth) {
    // Empty lines and remarks count too, so the number is the one in the file.
    for (int number = 1; !text.empty(); ++number) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = Trimmed(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty() || line.starts_with('#')) continue;
        Line read{file + ":" + std::to_string(number), std::string(line), nullptr, ScriptLine()};
        read.form = FormOf(line, read.places);
        if (!read.form) {
            std::string_view rest = line;
            throw Exception(read.place + ": \"" + read.text + "\" isn't understood; expected " +
                            Expected(TakeWord(rest)));
        }
        if (read.form->word) {
            _lines.push_back(std::move(read));
            continue;
        }
        // The script itself has depth 0. Files down to depth 8 are read, and a "play" in one of
        // those throws, which also stops a file that plays itself.
        if (depth == kMaxDepth) throw Exception(read.place + ": " + read.text + ": the files play each other");
        // The search starts from the file that holds this line, not from the first script.
        const std::string name = read.places.Text(0) + ".txt", other = FindNear(file, name);
        if (other.empty()) throw Exception(read.place + ": " + read.text + ": there is no file " + name);
        // The other file's lines land between those before and after this one, and carry that
        // file's name in their place. The text lasts until the call returns; each Line has its own
        // copy.
        Read(other, Files::Read(other), depth + 1);
    }
}

const Script::Form* Script::FormOf(std::string_view text, ScriptLine& places) const {
    for (const auto& form : _forms) {
        // When two forms fit a line, the one added first wins.
        if (auto found = Match(form->parts, text)) {
            places = ScriptLine(*std::move(found));
            return form.get();
        }
    }
    return nullptr;
}

// Finds words in played files too, since their lines are in the same list, but not "play" itself.
bool Script::Has(std::string_view word) const {
    return std::ranges::any_of(_lines, [&](const Line& line) { return line.form->parts.front() == word; });
}

bool Script::Step() {
    for (;;) {
        if (_running) {
            _running->Resume(kFrame);
            if (!_running->Finished()) return true;
            // No frame passes between this line and the next: lines that end without a yield
            // follow each other within one Step.
            _running.reset();
        }
        if (_next == _lines.size()) return false;
        // Moved on before the word is called, so that Play finds the failing line at _next - 1
        // even when the call itself throws.
        const Line& line = _lines[_next++];
        _keepsPace = false;
        if (onLine) onLine(line.place + ": " + line.text);
        if (_app->IsQuitting()) throw Exception("the program has ended");
        _running = std::make_unique<Tessel::Coroutine>(line.form->word(line.places));
    }
}

bool Script::Play(Engine::App& app) {
    using SteadyClock = std::chrono::steady_clock;
    _app = &app;
    // Left over from the program before, it would make any end of this one look like a wanted
    // restart.
    _startsAnew = false;
    auto last = SteadyClock::now();
    try {
        while (Step()) {
            // The line that asked for it is still unfinished in _running; the next Play resumes it
            // with the new program.
            if (app.IsQuitting() && _startsAnew) return false;
            if (app.IsQuitting()) throw Exception("the program has ended");
            const auto start = SteadyClock::now();
            if (isLive) {
                app.LiveFrame(std::chrono::duration<double>(start - std::exchange(last, start)).count());
            } else {
                app.Frame(kFrame);
            }
            if (isLive || _keepsPace || IsWorldAtWork(app))
                std::this_thread::sleep_until(start + std::chrono::duration<float>(kFrame));
        }
        return true;
    } catch (...) {
        // Nothing throws before Step has taken a line, so _next is at least 1 here. Words throw
        // only what is wrong; file and line are added in this place.
        const Line& line = _lines[_next - 1];
        throw Exception(line.place + ": " + line.text + ": " + CurrentError()->Text());
    }
}

}  // namespace Tavrin::Omber
