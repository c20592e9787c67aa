/*
 * Tests how errors are sorted into kinds and turned into texts for the player. Each row of a table
 * goes through four tests of its kind, then through the reading of its code and its message in one
 * language. The names of languages, which choose among the messages, have a test of their own.
 */
#include "net/http/RequestError.h"

#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "net/http/LanguageName.h"

using namespace Tavrin::Net;

namespace {

// The record's type, not its JSON, decides the kind: the same document serves for an upgrade and
// for maintenance.
template <class Record>
Engine::ErrorPtr Answer(const char* json) {
    return std::make_shared<RequestException>(std::make_shared<Record>(Engine::ReadJson<Record>(json)));
}

TEST(RequestErrors, TestsAndMessages) {
    const char* explained = R"({"error": "CLOSED", "DESCRIPTION": "d", "message": {"ja-JP": "text"}, "eta": 5})";
    const struct {
        Engine::ErrorPtr error;
        // One digit for each test, in the order of the list in the loop below: "0010" is an
        // upgrade and nothing else.
        std::string tests;  // network, closed quest, upgrade, maintenance
        std::string code, message;
    } cases[] = {
        {nullptr, "0000", "", ""},
        {std::make_shared<RequestException>(RequestError::NetworkError()), "1000", "NETWORK_ERROR",
         "Error/NETWORK_ERROR"},
        {Answer<RequestError>(R"({"error": "CLOSED_QUEST_ID"})"), "0100", "CLOSED_QUEST_ID", "Error/CLOSED_QUEST_ID"},
        {Answer<ClientUpgradeError>(explained), "0010", "CLOSED", "text"},
        {Answer<MaintenanceError>(explained), "0001", "CLOSED", "text"},
        {Answer<MaintenanceError>(R"({"error": "in work"})"), "0001", "in work", "Error/in work"},
        {Engine::MakeError("DOWNLOAD_DATA_CORRUPTED"), "0000", "DOWNLOAD_DATA_CORRUPTED",
         "Error/DOWNLOAD_DATA_CORRUPTED"},
        {Engine::MakeError("NETWORK_ERROR "), "0000", "NETWORK_ERROR ", "NETWORK_ERROR "},
        {Engine::MakeError(""), "0000", "", ""},
    };
    for (const auto& [error, tests, code, message] : cases) {
        std::string got;
        for (const auto test : {IsNetworkError, IsClosedQuestError, IsClientUpgrade, IsMaintainance}) {
            got += test(error) ? '1' : '0';
        }
        EXPECT_EQ(got, tests) << code;
        // The four tests take a null error and say no, but the code and the message need a real
        // one.
        if (!error) continue;
        EXPECT_EQ(NetErrorCode(*error), code);
        EXPECT_EQ(ExtractMessage(*error, "Japanese"), message);
    }
    // The record has a text for ja-JP only, so in English the key made from its code is left.
    EXPECT_EQ(ExtractMessage(*cases[4].error, "English"), "Error/CLOSED");
    EXPECT_EQ(cases[4].error->Text(), "CLOSED: d");
}

TEST(RequestErrors, Languages) {
    EXPECT_EQ(LanguageName::ToCode("Chinese (Traditional)"), "zh_TW");
    // An unknown language gives an empty code and no exception.
    EXPECT_EQ(LanguageName::ToCode("Elvish"), "");
    EXPECT_EQ(LanguageName::AddSuffixWithLocale("gate", "Chinese (Simplified)"), "gate_cn");
    EXPECT_EQ(LanguageName::AddSuffixWithLocale("gate", "English"), "gate");
    EXPECT_EQ(LanguageName::AddSuffixWithLocale("gate", ""), "gate");
}

}  // namespace
