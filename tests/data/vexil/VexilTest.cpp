/*
 * Checks how packed table documents are parsed into records or loose columns, and how they are
 * fetched and kept on disk by revision. The parser tests build a document as JSON, pack it and
 * hand over the bytes. The service tests run the real client against a server on this machine,
 * whose two answers are plain strings that a test may change between requests. The last test kills
 * a writing process again and again to see what it leaves in the folder.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "data/vexil/Asset.h"
#include "data/vexil/VexilTools.h"
#include "engine/net/LoopbackServer.h"
#include "net/Finish.h"

namespace Tavrin::Vexil {
namespace {

using namespace Engine;
using nlohmann::json;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace fs = std::filesystem;

// The bytes may include zeros, so the string is built from a range and carries its length.
std::string Pack(const json& document) {
    const auto bytes = json::to_msgpack(document);
    return {bytes.begin(), bytes.end()};
}

struct Price {
    std::string Key;
    std::uint8_t Value = 0;
    Asset Icon;

    // These names are looked up among the column names of the document, so neither the order of
    // the columns nor extra ones matter. The type of the member decides what a cell may hold:
    // Value takes 0 to 255.
    void Fields(FieldVisitor& v) {
        v("Key", Key);
        v("Value", Value);
        v("Icon", Icon);
    }
};
struct PriceList {
    std::vector<Price> Prices;
    void Fields(FieldVisitor& v) { v("Prices", Prices); }
};

// K names the columns, T their types and D holds the rows, cell by cell in the order of K. T stays
// empty here because reading into a record goes by its members. The columns deliberately differ
// from Price in order and include one that Price lacks. A lists the assets by name.
json Prices(const json& rows) {
    return {{"C", {{"Prices", {{"K", {"Value", "Key", "Icon", "Spare"}}, {"T", json::array()}, {"D", rows}}}}},
            {"A", {{"bun", {{"I", "1"}, {"H", "abc"}, {"L", "https://a.example/bun"}}}}}};
}

// ---- Documents -----------------------------------------------------------------------------------------------------

std::string FaultOf(const json& document) {
    // Gives the code and the text of the error in one string, or an empty string if the document
    // was read without a fault.
    try {
        DataParser::Static<PriceList>(Pack(document));
        return "";
    } catch (const Exception& fault) {
        return fault.Error()->Code() + ": " + fault.what();
    }
}

TEST(DataParser, FillsRowsByTheNamesOfTheirColumns) {
    // A whole number, a float without a fraction and a numeric string are all accepted for Value.
    // An icon is looked up by name in A, or taken as it is when it's an address, then without a
    // hash; an empty one gives an empty Asset.
    const json rows = {{3, "bun", "bun", nullptr}, {4.0, "tea", "http://b.example/tea", 1}, {"5", nullptr, "", 2}};
    const auto list = DataParser::Static<PriceList>(Pack(Prices(rows))).Prices;
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(list[0].Key, "bun");
    EXPECT_EQ(list[0].Icon, (Asset{"abc", "https://a.example/bun"}));
    EXPECT_EQ(list[1].Value, 4);
    EXPECT_EQ(list[1].Icon, (Asset{"", "http://b.example/tea"}));
    EXPECT_EQ(list[2].Value, 5);
    EXPECT_EQ(list[2].Icon, Asset());
    EXPECT_THAT(DataParser::Static<PriceList>(Pack(Prices(json::array()))).Prices, IsEmpty());
}

TEST(DataParser, SaysWhatIsWrong) {
    // There are no rows, so the lack of the Value column must be noticed from K alone.
    json withoutColumn = Prices(json::array());
    withoutColumn["C"]["Prices"]["K"] = {"Key", "Icon"};
    EXPECT_THAT(FaultOf(withoutColumn), HasSubstr("VXL_FIELD_NOT_FOUND: "));
    json withoutTable = Prices(json::array());
    withoutTable["C"].erase("Prices");
    EXPECT_THAT(FaultOf(withoutTable), HasSubstr("VXL_TABLE_NOT_FOUND: "));
    // 300 doesn't fit the eight bits of Value, and the message names the field instead of the
    // number being cut to 44.
    EXPECT_THAT(FaultOf(Prices({{300, "bun", "", 0}})), HasSubstr("Value"));
    EXPECT_THAT(FaultOf(Prices({{1, "bun", "cake", 0}})), HasSubstr("Asset name cake not found"));
    EXPECT_THAT(FaultOf(Prices({{1}})), HasSubstr("too short"));
    EXPECT_THAT(FaultOf({{"A", json::object()}}), HasSubstr("no revision"));

    const std::string whole = Pack(Prices({{3, "bun", "bun", 0}}));
    // Cuts the document at every length short of the whole, from empty to one byte less. Each
    // piece must throw; none may pass as a shorter list.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        EXPECT_THROW(DataParser::Static<PriceList>(whole.substr(0, length)), Exception) << length;
    }
}

TEST(DataParser, ReadsColumnsWithoutARecord) {
    const auto columns = [](const char* type, const json& cell) {
        // The arrays are spelled out because nested braces holding a string and one more value
        // would be taken by the JSON library for an object with that string as a key.
        json document = Prices(json::array({json::array({"bun", cell})}));
        document["C"]["Prices"]["K"] = {"Name", "It"};
        document["C"]["Prices"]["T"] = {"String", type};
        return DataParser::Dynamic(Pack(document)).at("Prices");
    };
    const auto table = columns("Timestamp", 5);
    ASSERT_EQ(table.size(), 2u);
    EXPECT_EQ(table[0].Name + " " + table[1].Type, "Name Timestamp");
    EXPECT_EQ(std::get<std::vector<std::string>>(table[0].Data).at(0), "bun");
    // The variant's type follows from the name in T: a Timestamp comes as 32-bit integers, an enum
    // as its text. std::get throws if the column holds another type.
    EXPECT_EQ(std::get<std::vector<std::int32_t>>(table[1].Data).at(0), 5);
    EXPECT_EQ(std::get<std::vector<float>>(columns("Float", 2)[1].Data).at(0), 2);
    EXPECT_EQ(std::get<std::vector<bool>>(columns("Boolean", true)[1].Data).at(0), true);
    EXPECT_EQ(std::get<std::vector<Asset>>(columns("Asset", "bun")[1].Data).at(0).Hash, "abc");
    EXPECT_EQ(std::get<std::vector<std::string>>(columns("enum:Size", "large")[1].Data).at(0), "large");
    // Type names are case-sensitive, so "integer" is unknown, while "Integer" is known but can't
    // take the word "five".
    EXPECT_THROW(columns("integer", 5), Exception);
    EXPECT_THROW(columns("Integer", "five"), Exception);
}

// ---- The service, on this machine ----------------------------------------------------------------------------------

struct VexilTest : testing::Test {
    // Members are built from top to bottom and destroyed in reverse, so the order matters: the
    // answers come before the server that reads them, and the client after the Http and the
    // address it needs. The server is started last, in the constructor's body.
    std::string latest = Latest("rev-1", 7), body = Pack(Prices({{3, "bun", "", 0}}));
    std::vector<std::string> asked;  // only while no request is under way
    LoopbackServer server;           // outlives the App, whose connections it would wait for
    TestApp app;
    Http& http = app.Install(std::make_unique<Http>(app));
    VexilClient client{http, server.Address()};
    const DataSet prices = client.WithDataSet("prices");
    const fs::path folder = fs::path(app.DataPath()) / "vexil/prices/tag";

    VexilTest() {
        // The handler refers to the member string itself, not to a copy, so a test that assigns
        // latest or body changes what the next request gets. It also notes the path asked for.
        const auto answer = [this](const std::string& content) {
            return [this, &content](const httplib::Request& request, httplib::Response& response) {
                asked.push_back(request.path);
                response.set_content(content, "application/octet-stream");
            };
        };
        server.Get("/prices/client_latest/tag/latest", answer(latest));
        // The pattern lets any revision name through, so a new revision needs no new route.
        server.Get("/prices/client_gamedata/.*/default/gamedata", answer(body));
        server.Start();
    }

    static std::string Latest(const std::string& name, int number) {
        return Pack({{"I", name}, {"CT", 1}, {"PT", 2}, {"R", number}});
    }
    std::vector<std::string> Kept() const {
        std::vector<std::string> names;
        // Before the first write there is no folder, and iterating over it would throw.
        if (fs::exists(folder)) {
            for (const auto& file : fs::directory_iterator(folder)) names.push_back(file.path().filename());
        }
        return names;
    }
    // The first price with its revision, or the error.
    std::string Cached() {
        // Emptied first, so that afterwards it holds the requests of this run alone.
        asked.clear();
        const auto monad = VexilTools::Cache<PriceList>(prices, "tag", app.DataPath());
        Finished(app, monad);
        if (monad->Error()) return monad->Error()->Code();
        const auto& [revision, data] = monad->Result();
        return data->Prices.at(0).Key + " " + std::to_string(revision);
    }
};

TEST_F(VexilTest, KeepsARevisionUntilThereIsANewOne) {
    EXPECT_EQ(Cached(), "bun 7");
    EXPECT_THAT(asked,
                ElementsAre("/prices/client_latest/tag/latest", "/prices/client_gamedata/rev-1/default/gamedata"));
    EXPECT_THAT(Kept(), ElementsAre("rev-1"));
    EXPECT_EQ(Files::Read(folder / "rev-1"), body);

    // The newest revision is still asked for, but its table now comes from the file, so the second
    // request drops out.
    EXPECT_EQ(Cached(), "bun 7");
    EXPECT_THAT(asked, ElementsAre("/prices/client_latest/tag/latest"));

    latest = Latest("rev-2", 8);
    body = Pack(Prices({{3, "tea", "", 0}}));
    // Stands for what an interrupted write may leave. Once the new revision is stored, both this
    // file and rev-1 must be gone.
    Files::Write(folder / "tmp", "left behind");
    EXPECT_EQ(Cached(), "tea 8");
    EXPECT_THAT(Kept(), ElementsAre("rev-2"));
}

TEST_F(VexilTest, DownloadsAgainWhatIsDamaged) {
    fs::create_directories(folder);
    Files::Write(folder / "rev-1", "no table");
    EXPECT_EQ(Cached(), "bun 7");
    // Two requests show that the unreadable file was noticed and the table downloaded, although a
    // file with the right name was there.
    EXPECT_EQ(asked.size(), 2u);
    EXPECT_EQ(Files::Read(folder / "rev-1"), "no table");
}

TEST_F(VexilTest, FetchKeepsNothing) {
    const auto fetched = VexilTools::Fetch<PriceList>(prices, "tag");
    // Fetch merely describes the work. The requests start when Finished runs it.
    EXPECT_THAT(asked, IsEmpty()) << "nobody has run it yet";
    EXPECT_EQ(Finished(app, fetched).Result().Data->Prices.at(0).Value, 3);
    EXPECT_THAT(Kept(), IsEmpty());
}

TEST_F(VexilTest, WhatGoesWrongIsNamed) {
    // The name becomes part of a path, so one that climbs out of the folder is refused. The next
    // two cases are bytes that hold no revision record and a record without its number.
    latest = Latest("../../rev", 7);
    EXPECT_EQ(Cached(), "PARSE_ERROR");
    latest = "nonsense";
    EXPECT_EQ(Cached(), "PARSE_ERROR");
    latest = Pack({{"I", "rev-1"}});
    EXPECT_EQ(Cached(), "PARSE_ERROR");
    latest = Latest("rev-3", 9);
    body = Pack({{"C", json::object()}, {"A", json::object()}});
    EXPECT_EQ(Cached(), "VXL_TABLE_NOT_FOUND");

    // The bad tag comes back as the error of the result; Fetch itself doesn't throw.
    const auto outside = VexilTools::Fetch<PriceList>(prices, "../tag");
    EXPECT_EQ(Finished(app, outside).Error()->Code(), "PARSE_ERROR");
    // Plain http is refused for a distant host. In the second address the part before the @ is a
    // user name and the host is tables.example, so looking at the beginning of the text wouldn't
    // do.
    EXPECT_THROW(VexilClient(http, "http://tables.example"), Exception);
    EXPECT_THROW(VexilClient(http, "http://127.0.0.1@tables.example"), Exception);
    EXPECT_NO_THROW(VexilClient(http, "https://tables.example"));
}

TEST_F(VexilTest, WithoutRoomOnTheDiskTheErrorSaysSo) {
    // A file in this place makes it impossible to create the folders below it.
    Files::Write(app.DataPath() + "/vexil", "a file where the folder should be");
    const auto monad = VexilTools::Cache<PriceList>(prices, "tag", app.DataPath());
    ASSERT_TRUE(Finished(app, monad).Error());
    EXPECT_THAT(monad->Error()->Text(), HasSubstr("vexil"));
    EXPECT_EQ(Net::ExtractMessage(*monad->Error(), "English"), "Error/STORAGE_FAILED") << "for the player";
}

TEST_F(VexilTest, WithoutAnAnswerNothingIsTakenFromTheCache) {
    EXPECT_EQ(Cached(), "bun 7");
    // This Http has no answers prepared. Data set, tag and folder are the same as before, so rev-1
    // lies ready, yet the result must be a network error: without knowing the newest revision the
    // cache isn't used.
    auto& silent = app.Install<Http>(std::make_unique<ScriptedHttp>(app));
    const VexilClient lost(silent, "https://tables.example");
    const auto monad = VexilTools::Cache<PriceList>(lost.WithDataSet("prices"), "tag", app.DataPath());
    EXPECT_TRUE(Net::IsNetworkError(Finished(app, monad).Error()));
}

// However a program ends, a revision is there as a whole or not at all.
TEST(VexilCache, SurvivesItsWriter) {
    const PassingFolder passing;
    const fs::path folder = passing.Path();
    // Length and letter both differ, so a file cut short or mixed from the two equals neither.
    const std::string contents[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
    for (int round = 0; round < 12; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t writer = fork();
        if (writer == 0) {
            // The child writes the two files in turn until it's killed. It leaves by _exit, so
            // that it doesn't run the test program's own shutdown.
            for (int i = 0;; ++i) {
                const fs::path file = folder / "tag" / std::to_string(i % 2);
                VexilTools::WriteToCache(file, contents[i % 2]);
                if (Files::Read(file) != contents[i % 2]) _exit(1);
                // One byte tells the parent that write number round % 3 is complete, so the kill
                // comes after one, two or three finished writes.
                if (i == round % 3) (void)!write(pipe[1], "", 1);
            }
        }
        char signal;
        ASSERT_EQ(read(pipe[0], &signal, 1), 1);
        // The delay grows from 0 to 1067 microseconds over the twelve rounds, to strike at
        // different points of a write.
        usleep(static_cast<useconds_t>(round * 97));  // somewhere in the next write
        kill(writer, SIGKILL);
        // Once the child has been waited for, nothing changes the files any more and they can be
        // compared.
        waitpid(writer, nullptr, 0);
        for (int i = 0; i < 2; ++i) {
            const fs::path file = folder / "tag" / std::to_string(i);
            EXPECT_TRUE(!fs::exists(file) || Files::Read(file) == contents[i]) << "half written";
        }
        // Whatever the killed writer left behind must not hinder the next write to the same
        // folder.
        VexilTools::WriteToCache(folder / "tag/next", contents[0]);
        EXPECT_TRUE(Files::Read(folder / "tag/next") == contents[0]);
        close(pipe[0]);
        close(pipe[1]);
    }
}

}  // namespace
}  // namespace Tavrin::Vexil
