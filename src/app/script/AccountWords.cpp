/*
 * Gives scripts the words for who plays, on which device, and for what he does on the pages and in
 * the letters of the account service. Pages are not shown: the app's browser keeps the address,
 * and a word takes it from there and sends the form itself. Letters are read from the servers'
 * folder, where the newest gives the link to follow. Changing the device swaps the contents of the
 * data folder while the app starts anew.
 */
#include "app/script/AccountWords.h"

#include <filesystem>
#include <map>

#include "account/kit/LoginModel.h"
#include "app/script/Script.h"
#include "app/servers/Servers.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "net/http/Request.h"

namespace Tavrin::Omber {

using Engine::Exception;
using Engine::PassingFolder;
using Engine::Uri;
namespace fs = std::filesystem;

namespace {

// The app has to have been given a ClosedBrowser; with another kind the cast to a reference throws
// std::bad_cast.
ClosedBrowser& BrowserOf(const Script& script) {
    return dynamic_cast<ClosedBrowser&>(script.App().Part<Engine::Browser>());
}

// What the devices hold on which nobody plays now.
struct Devices {
    std::string present = "first";
    // Keyed by the device's name. A device that was not used before gets an empty pointer here,
    // which means that it has no files yet.
    std::map<std::string, std::unique_ptr<const PassingFolder>> others;

    // From "first" to "second", the folder is copied away under "first" and emptied, and "second"
    // starts with nothing. On the way back "second" is put aside likewise and the copy of "first"
    // returns.
    void Change(const std::string& folder, const std::string& to) {
        if (to == present) return;
        auto& left = others[std::exchange(present, to)];
        // A fresh folder replaces the older copy, so files deleted since then do not come back.
        left = std::make_unique<const PassingFolder>();
        fs::copy(folder, left->Path(), fs::copy_options::recursive);
        fs::remove_all(folder);
        fs::create_directories(folder);
        if (const auto& next = others[to]) fs::copy(next->Path(), folder, fs::copy_options::recursive);
    }
};

// What somebody writes into a form of a page.
Routine Write(Script& script, std::string address, std::vector<std::pair<std::string, std::string>> fields) {
    // Without fields the page is merely opened, with them the form is sent. The parameters are
    // values, since the routine outlives the call that made it.
    const auto method = fields.empty() ? Engine::HttpMethod::Get : Engine::HttpMethod::Post;
    const auto request = Net::Request<Tessel::None>::Make(script.App().Part<Engine::Http>(), Uri(address), method);
    for (auto& [name, value] : fields) request->AddField(std::move(name), std::move(value));
    co_yield request->Do();
    if (request->Error()) throw Exception("the page " + Uri(address).TextWithoutQuery() + " refuses that");
}

// The link of the letter that came last.
std::string LastLink(const std::string& folder) {
    int last = 0;
    // Letters are named by number, so they are compared as numbers: 10 comes after 9, which the
    // order of text would turn round. A name that does not begin with a number makes stoi throw.
    for (const auto& letter : fs::directory_iterator(folder)) last = std::max(last, std::stoi(letter.path().stem()));
    const std::string text = Engine::Files::Read(folder + "/" + std::to_string(last) + ".html");
    constexpr std::string_view kLink = "href=\"";
    // In a letter longer than the mark but without a link, find gives npos and the minimum is the
    // size less 6. The start then falls on the end of the text, and the link comes out empty.
    const std::size_t begin = std::min(text.find(kLink), text.size() - kLink.size()) + kLink.size();
    return text.substr(begin, text.find('"', begin) - begin);
}

// Opens the page of the link first, as a reader would, and sends the password to the same address
// afterwards.
Routine FollowLetter(Script& script, std::string link, std::string password) {
    co_yield Write(script, link, {});
    co_yield Write(script, link, {{"secret", password}});
}

}  // namespace

void LogInAs(Engine::App& app, const std::string& player) { TavrinPass::LoginModel(app).Succeed("guest", player, {}); }

// The words keep references to the script and to the pointer itself, so both have to outlive them.
// Whether there are servers is looked up when a line runs, not here.
void AddAccountWords(Script& script, const std::unique_ptr<IServers>& servers) {
    script.Add("player NAME", [&script](ScriptLine line) -> Routine {
        LogInAs(script.App(), line.Text(0));
        co_return;
    });
    // The script begins on the one that is called "first".
    const auto devices = std::make_shared<Devices>();
    // The folder and the name are copied into the callback, which outlives this line. The swap is
    // left to StartAnew and not done here, where the app is still running. The devices are shared,
    // so they remember their files across the new start.
    script.Add("device NAME", [&script, devices](ScriptLine line) -> Routine {
        const std::string folder = script.App().Part<Engine::Paths>().DataPath();
        script.App().Quit();
        script.StartAnew([devices, folder, name = line.Text(0)] { devices->Change(folder, name); });
        co_yield Tessel::NextFrame;
    });
    script.Add("there is no browser", [&script](ScriptLine) -> Routine {
        BrowserOf(script).isMissing = true;
        co_return;
    });
    // On the page that the game has opened.
    script.Add("ask for a letter to ADDRESS", [&script](ScriptLine line) -> Routine {
        ClosedBrowser& browser = BrowserOf(script);
        if (browser.page.empty()) throw Exception("the game has opened no page");
        // The address is taken out of the browser, so a second letter needs a page that the game
        // has opened again.
        return Write(script, std::exchange(browser.page, ""), {{"account", line.Text(0)}});
    });
    // Not a coroutine itself: the newest letter is looked up when the word is called, before a
    // request is sent. The letters lie beside the servers' key file.
    script.Add("follow the letter with PASSWORD", [&script, &servers](ScriptLine line) {
        if (!servers) throw Exception("no servers were started; see --server");
        return FollowLetter(script, LastLink(Engine::Files::FolderOf(servers->Keys()) + "/letters"), line.Text(0));
    });
}

}  // namespace Tavrin::Omber
