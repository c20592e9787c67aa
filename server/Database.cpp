#include "server/Database.h"

#include <sqlite3.h>

#include <filesystem>
#include <memory>

#include "engine/core/Error.h"
#include "engine/io/Files.h"

namespace StandIn {
namespace {

// In the order of changes; a file knows how many it has.
constexpr const char* kChanges[] = {
    R"(
    CREATE TABLE world (began INTEGER);
    -- Each data set's newest revision.
    CREATE TABLE revisions (dataSet TEXT PRIMARY KEY, hash TEXT, number INTEGER, made INTEGER);

    -- An account has one player for each game, and may be reached in several ways. A way in that belongs to nobody yet
    -- has no account. Codes and tokens are only kept as hashes.
    CREATE TABLE accounts (id INTEGER PRIMARY KEY, sid TEXT UNIQUE);
    CREATE TABLE credentials (
        id INTEGER PRIMARY KEY, kind TEXT, name TEXT, secret TEXT, account INTEGER REFERENCES accounts,
        UNIQUE (kind, name));
    CREATE TABLE codes (hash TEXT PRIMARY KEY, credential INTEGER REFERENCES credentials);
    CREATE TABLE tokens (hash TEXT PRIMARY KEY, account INTEGER REFERENCES accounts, nonce TEXT, made INTEGER);
    CREATE TABLE following (follower INTEGER, followed INTEGER, PRIMARY KEY (follower, followed));
    CREATE TABLE balances (account INTEGER, currency TEXT, amount INTEGER, PRIMARY KEY (account, currency));
    CREATE TABLE purchases (id TEXT PRIMARY KEY, account INTEGER, product TEXT, made INTEGER);

    CREATE TABLE players (oid TEXT PRIMARY KEY, account INTEGER UNIQUE, state TEXT);
    -- What happens once for each player however often it is asked for, with what it brought.
    CREATE TABLE booked (oid TEXT, id TEXT, result TEXT, PRIMARY KEY (oid, id));
    )",
    // What was ordered at the publisher's, at which price in hundredths. It is paid from a moment on, which may lie
    // ahead, and until then may be cancelled.
    R"(
    CREATE TABLE orders (id TEXT PRIMARY KEY, account INTEGER REFERENCES accounts, product TEXT, amount INTEGER,
                         made INTEGER, paid INTEGER, cancelled INTEGER DEFAULT 0);
    )",
    // Guilds, and what was said in each: by a player, who has given it an id of his own, or as an event with a key.
    R"(
    CREATE TABLE guilds (id TEXT PRIMARY KEY, state TEXT);
    CREATE TABLE messages (guild TEXT, number INTEGER, sender TEXT, own TEXT, key TEXT, concerns TEXT, text TEXT,
                           sent INTEGER, PRIMARY KEY (guild, number));
    CREATE INDEX own_messages ON messages (sender, own);
    )",
    // What devices have reported. The same is the same however often it comes.
    R"(
    CREATE TABLE reported (device TEXT, time INTEGER, kind TEXT, contents TEXT, times INTEGER DEFAULT 1,
                           PRIMARY KEY (device, time, kind, contents));
    )",
    // Letters with a link by which the owner of an address chooses a password. A social id is chosen once.
    R"(
    CREATE TABLE letters (number INTEGER PRIMARY KEY AUTOINCREMENT, hash TEXT UNIQUE, address TEXT, made INTEGER);
    ALTER TABLE accounts ADD COLUMN named INTEGER DEFAULT 0;
    )",
    // By which code somebody is in, as a hash. Of older tokens nobody knows: each is as if it had one of its own.
    R"(
    ALTER TABLE tokens ADD COLUMN code TEXT;
    UPDATE tokens SET code = hash;
    )",
};

}  // namespace

Database::Database(const std::string& file) {
    Engine::Files::CreateFolder(Engine::Files::FolderOf(file));
    try {
        if (sqlite3_open(file.c_str(), &_file) != SQLITE_OK) {
            throw Engine::Exception(file + ": " + sqlite3_errmsg(_file));
        }
        std::filesystem::permissions(file, std::filesystem::perms(0600));  // its owner's alone
        sqlite3_busy_timeout(_file, 5000);
        const auto set = [&](const std::string& statement) {
            if (sqlite3_exec(_file, statement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) {
                throw Engine::Exception(file + ": " + sqlite3_errmsg(_file));
            }
        };
        set("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON");
        Transaction([&] {
            const std::size_t known = std::stoul(Run("PRAGMA user_version")[0][0]);
            for (std::size_t i = known; i < std::size(kChanges); ++i) set(kChanges[i]);
            set("PRAGMA user_version = " + std::to_string(std::size(kChanges)));
        });
    } catch (...) {
        sqlite3_close(_file);
        throw;
    }
}

Database::~Database() { sqlite3_close(_file); }

void Database::RunTransaction(Engine::FunctionRef<void()> work) {
    const std::lock_guard lock(_running);
    if (_depth > 0) return work();

    struct Inside {
        int& depth;
        explicit Inside(int& depth) : depth(depth) { ++depth; }
        ~Inside() { --depth; }
    } inside(_depth);
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        sqlite3_exec(_file, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

std::vector<Database::Row> Database::Run(const char* statement, const std::vector<Value>& values) {
    const auto check = [&](int result) {
        if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE) {
            throw Engine::Exception(std::string(sqlite3_errmsg(_file)) + " in: " + statement);
        }
        return result;
    };
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(_file, statement, -1, &prepared, nullptr));
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> owner(prepared, sqlite3_finalize);

    int place = 0;
    for (const Value& value : values) {
        ++place;
        if (const auto* number = std::get_if<std::int64_t>(&value)) {
            check(sqlite3_bind_int64(prepared, place, *number));
        } else {
            const std::string& text = std::get<std::string>(value);
            check(sqlite3_bind_text(prepared, place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC));
        }
    }

    std::vector<Row> rows;
    while (check(sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, i));
            row.emplace_back(text ? std::string_view(text, static_cast<std::size_t>(sqlite3_column_bytes(prepared, i)))
                                  : std::string_view());
        }
    }
    return rows;
}

}  // namespace StandIn
