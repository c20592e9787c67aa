/*
 * Checks what the server hands out besides play: its configuration, tables, bundles, packed files
 * and the faults it is told to make. One test runs the server as a program of its own, the others
 * use the one that Servers holds in the test's process. Table tests ask for a data set's latest
 * revision, fetch the data under that id and read it with the client's parser into small row
 * types. Faults are given to a server when it starts, so a test that wants some calls Start first.
 */
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <nlohmann/json.hpp>

#include "data/design/GameDataRaw.h"
#include "data/vexil/Asset.h"
#include "data/vexil/DataParser.h"
#include "engine/core/Arguments.h"
#include "net/WendleClient.h"
#include "net/http/Config.h"
#include "server/Faults.h"
#include "server/Servers.h"

using testing::HasSubstr;

namespace {

struct ServerTest : Servers {
    // Steps the app's frames until the transfer is done. The body comes back whatever the status
    // was, so tests can look for an error's code in it.
    std::string Get(const std::string& path) {
        const auto transfer = http.Send({At(path)});
        while (!transfer->IsDone()) app.Frames(1);
        return transfer->Response() ? transfer->Response()->body : "no answer";
    }
    struct Latest {
        std::string id;
        std::uint64_t number;
    };
    Latest LatestOf(const std::string& dataSet) {
        const auto latest = nlohmann::json::from_msgpack(Get("/" + dataSet + "/client_latest/x/latest"));
        return {latest.at("I"), latest.at("R")};
    }
    // Takes two requests, since the data lies under the id of its revision. The id is asked for
    // anew each time and so fits a server that was just restarted.
    std::string Data(const std::string& dataSet) {
        return Get("/" + dataSet + "/client_gamedata/" + LatestOf(dataSet).id + "/default/gamedata");
    }
};

// Scripts start the program, read its address, and end it again.
TEST_F(ServerTest, TheProgramServesUntilItIsToldToEnd) {
    // The program lies one folder above the test's own: from build/tests/all it would be
    // build/omber-server. Its state folder is separate from that of the fixture's server, which is
    // running too.
    const std::string program =
                          std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "omber-server",
                      state = folder + "/own", packed = folder + "/packed";
    // The list must end with a null pointer, and its c_str() pointers hold only while state and
    // packed live. Port 0 names no fixed port, so the address has to be read from the output.
    const char* const words[] = {"omber-server", "--port",       "0",    "--state", state.c_str(),
                                 "--packed",     packed.c_str(), nullptr};
    int output[2];
    ASSERT_EQ(pipe(output), 0);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output[1], 1);
    pid_t process = 0;
    ASSERT_EQ(posix_spawn(&process, program.c_str(), &actions, nullptr, const_cast<char**>(words), environ), 0);
    posix_spawn_file_actions_destroy(&actions);
    // The parent has to give up its copy of the writing end. Otherwise the loop below would wait
    // forever if the program ended without printing a line.
    close(output[1]);

    std::string address;
    for (char letter; read(output[0], &letter, 1) == 1 && letter != '\n';) address += letter;
    close(output[0]);
    const auto status = http.Send({Engine::Uri(address + "/game")});
    while (!status->IsDone()) app.Frames(1);
    EXPECT_TRUE(status->Response() && status->Response()->status == 200);

    int end = -1;
    kill(process, SIGTERM);
    ASSERT_EQ(waitpid(process, &end, 0), process);
    // The raw status is 0 only for a normal exit with code 0. A process that the signal itself had
    // killed would give another value.
    EXPECT_EQ(end, 0);
}

// Fields hands every member to the visitor under its name in the table, which is how DataParser
// can fill the row.
struct ConfigEntry {
    std::string Key, Value;
    void Fields(Engine::FieldVisitor& v) {
        v("Key", Key);
        v("Value", Value);
    }
};
struct ConfigData {
    std::vector<ConfigEntry> Config;
    void Fields(Engine::FieldVisitor& v) { v("Config", Config); }
};

TEST_F(ServerTest, TellsWhereEverythingIs) {
    Tavrin::Omber::Config::Entries entries;
    for (const auto& [key, value] : Tavrin::Vexil::DataParser::Static<ConfigData>(Data("settings")).Config) {
        entries[key] = value;
    }
    const Tavrin::Omber::Config config(entries, 1);
    EXPECT_EQ(config.SERVER_HOST, server->Address());
    EXPECT_FALSE(Tavrin::Vexil::DataParser::Static<Tavrin::Omber::GameDataRaw>(Data("gamedata")).Heroes.empty());

    // The news client takes its host from the configuration just read, so that entry is proven by
    // use and not merely compared.
    Tavrin::Wendle::WendleClient news(http, app.Clock(), config.WENDLE_HOST, Brenvale::WENDLE_SERVICE_NAME);
    EXPECT_EQ(Result(news.ListNews("en_US")).size(), 8u);
}

struct BundleRow {
    std::string BundleName;
    Tavrin::Vexil::Asset Ref;
    std::string Tag;
    std::uint32_t Size = 0;
    void Fields(Engine::FieldVisitor& v) {
        v("BundleName", BundleName);
        v("Ref", Ref);
        v("Tag", Tag);
        v("Size", Size);
    }
};
struct DownloadData {
    std::vector<BundleRow> Assets;
    void Fields(Engine::FieldVisitor& v) { v("Assets", Assets); }
};

TEST_F(ServerTest, ListsTheBundlesWithTheirPlaces) {
    EXPECT_TRUE(Tavrin::Vexil::DataParser::Static<DownloadData>(Data("android")).Assets.empty());
    Engine::Files::CreateFolder(folder + "/packed/AssetBundles");
    // The name has a slash but the file an underscore: "ui/common" is looked for as ui_common.ab.
    // The size of 6 expected below is the length of the text "bundle".
    Engine::Files::Write(folder + "/packed/AssetBundles/bundles.json", R"([{"name":"ui/common","tag":"stage_1"}])");
    Engine::Files::Write(folder + "/packed/AssetBundles/ui_common.ab", "bundle");
    // The list was empty before the files were written. A server started afterwards finds them.
    Start();
    const auto bundles = Tavrin::Vexil::DataParser::Static<DownloadData>(Data("android")).Assets;
    ASSERT_EQ(bundles.size(), 1u);
    EXPECT_EQ(bundles[0].BundleName, "ui/common");
    EXPECT_EQ(bundles[0].Ref.Hash, "94377c156735b39dfa4ac607234cb87c");
    EXPECT_EQ(bundles[0].Size, 6u);
    // The URL is absolute, and Get puts the server's address in front again, so the address is cut
    // off first.
    EXPECT_EQ(Get(bundles[0].Ref.URL.substr(server->Address().size())), "bundle");
}

// A client that was told where everything is needs to ask again only when that has changed.
TEST_F(ServerTest, ARevisionIsNewWhenItsContentIs) {
    const Latest before = LatestOf("settings"), tables = LatestOf("gamedata");
    // Taken while the first server still runs, and held to the end of the test. The restart on the
    // same port leaves the settings' content as it was. The last Start must then get another port,
    // which changes the address in the settings and raises their number by one, while the tables
    // keep their id.
    const KeptPort port(*server);
    Start({}, port.number);
    EXPECT_EQ(LatestOf("settings").number, before.number);
    Start();
    EXPECT_EQ(LatestOf("settings").number, before.number + 1);
    EXPECT_EQ(LatestOf("gamedata").id, tables.id);
}

TEST_F(ServerTest, GivesOutOnlyWhatWasPacked) {
    Engine::Files::Write(folder + "/packed/a.txt", "packed");
    EXPECT_EQ(Get("/content/a.txt"), "packed");
    EXPECT_THAT(Get("/content/b.txt"), HasSubstr("NOT_FOUND"));
    // Two paths that lead out of the packed folder to the state beside it: ".." in its encoded
    // form, and the folder's full path behind a second slash.
    EXPECT_THAT(Get("/content/%2e%2e/state/keys.json"), Not(HasSubstr("battleRecord")));
    EXPECT_THAT(Get("/content//" + folder + "/state/keys.json"), Not(HasSubstr("battleRecord")));
}

TEST_F(ServerTest, DoesWrongOnPurpose) {
    // Each entry is a path, a fault and perhaps how many times it happens. "/guild/=silent:2" goes
    // by the start of the path: the calls to status and query use it up together, and the third
    // call is answered.
    Start({"/p/login=lost:1", "/p/info=INVALID_NAME", "/p/mails=broken", "/guild/=silent:2",
           "/game=UNDER_MAINTENANCE:1", "/game=CLIENT_UPGRADE_REQUIRED:1"});
    LogIn("busy");
    EXPECT_EQ(Refused("/p/login"), "NETWORK_ERROR");
    const auto login = Call<Tavrin::Omber::PlayerState, Tavrin::Omber::Backend::LoginMeta>("/p/login");
    EXPECT_FALSE(login.Meta.FirstLogin);  // that was the one whose answer was lost
    EXPECT_EQ(Refused("/p/info"), "INVALID_NAME");
    EXPECT_EQ(ErrorOf(Calling<Tavrin::Omber::PlayerState>("/p/mails")), "PARSE_ERROR");
    EXPECT_EQ(Refused("/guild/status"), "NETWORK_ERROR");
    EXPECT_EQ(Refused("/guild/query"), "NETWORK_ERROR");
    EXPECT_EQ(Refused("/guild/query"), "");

    const auto status = [&] {
        auto request = Tavrin::Net::Request<Tavrin::Tessel::None>::Make(http, At("/game"), Engine::HttpMethod::Get);
        Finished(app, request);
        return request->Error();
    };
    // Two faults for one path take turns in the order given: first maintenance, then the upgrade,
    // then a normal answer.
    EXPECT_TRUE(Tavrin::Net::IsMaintainance(status()));
    EXPECT_TRUE(Tavrin::Net::IsClientUpgrade(status()));
    EXPECT_EQ(status(), nullptr);

    // In turn: no slash at the start, no "=", nothing behind it, a count that is no number, and a
    // count of zero.
    for (const char* wrong : {"login=lost", "/p/login", "/p/login=", "/p/login=lost:x", "/p/login=lost:0"}) {
        EXPECT_THROW(StandIn::Faults({wrong}), Engine::ArgumentError) << wrong;
    }
}

}  // namespace
