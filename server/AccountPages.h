#pragma once

#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "server/Database.h"
#include "server/Routes.h"
#include "server/WebPages.h"

namespace StandIn {

class Accounts;

// The account service's own pages on the web, where somebody gets a password, or another one: he names his address, and
// a letter comes there with a link to a page that takes the password. The link works once, and for a day.
class AccountPages {
public:
    // Letters go to a folder, one page each, named by their number. What is given here outlives the pages.
    AccountPages(Database& database, const Engine::WallClock& clock, Accounts& accounts, std::string content,
                 std::string letters)
        : _database(database),
          _clock(clock),
          _accounts(accounts),
          _content(std::move(content)),
          _letters(std::move(letters)) {}

    // All links lead to this address: "http://127.0.0.1:8750".
    void AddTo(Routes& routes, const std::string& address);

private:
    // Answers the same for an address that is known and for one that isn't.
    Answer SendLetter(const Call& call, const std::string& greeting);
    Answer TakePassword(const Call& call);
    // A key opens only where its letter leads: by the next start, somebody else may be there and be told it.
    std::string HashOf(const std::string& key) const;
    // Whom a letter's key belongs to; nobody once it was used, or is too old.
    std::optional<std::string> AddressOf(const std::string& key);

    Database& _database;
    const Engine::WallClock& _clock;
    Accounts& _accounts;
    const std::string _content, _letters;
    std::string _address;
    std::optional<WebPages> _pages;
};

}  // namespace StandIn
