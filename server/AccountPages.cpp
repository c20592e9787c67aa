#include "server/AccountPages.h"

#include <algorithm>

#include "account/kit/EmailAddress.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "server/Accounts.h"
#include "server/Passwords.h"

namespace StandIn {

using namespace Engine;

namespace {

constexpr std::int64_t kOpenSeconds = 86400;

std::string AddressForm(const WebPages::Reader& reader) {
    return "<form method=\"post\"><input name=\"account\" type=\"email\" required placeholder=\"" +
           reader.Say("Register/address") + "\">\n<button>" + reader.Say("Register/send") + "</button></form>\n";
}

// It goes back to the letter's link, with its key.
std::string PasswordForm(const WebPages::Reader& reader) {
    return reader.Paragraphs("Password/rule") +
           "<form method=\"post\"><input name=\"secret\" type=\"password\" required minlength=\"6\" "
           "autocomplete=\"new-password\">\n"
           "<button>" +
           reader.Say("Password/keep") + "</button></form>\n";
}

Answer Spent(const WebPages::Reader& reader) {
    return reader.Show("Password/spent", reader.Paragraphs("Password/spent_text"), 400);
}

// It is written into a letter's head, and has to be one that the game's form takes.
bool IsAddress(const std::string& text) {
    return text.size() <= 200 && Tavrin::TavrinPass::IsEmailAddress(text) &&
           std::ranges::none_of(text, [](char c) { return static_cast<unsigned char>(c) <= ' ' || c == 127; });
}

}  // namespace

void AccountPages::AddTo(Routes& routes, const std::string& address) {
    _address = address;
    _pages.emplace(_content, address);
    _pages->AddTo(routes);
    const std::pair<const char*, std::string> ways[] = {{"/register", "Register"}, {"/forgot", "Forgot"}};
    for (const auto& [path, name] : ways) {
        routes.Get(path, [this, name](const Call& call) {
            const auto reader = _pages->For(call);
            return reader.Show(name + "/heading", reader.Paragraphs(name + "/text") + AddressForm(reader));
        });
        routes.Post(path, [this, name](const Call& call) { return SendLetter(call, name + "/greeting"); });
    }
    // Whoever only looks at the link hasn't used it: mail programs do.
    routes.Get("/letter", [this](const Call& call) {
        const std::string key = call.Field("key");
        const bool isOpen = _database.Transaction([&] { return AddressOf(key).has_value(); });
        const auto reader = _pages->For(call);
        return isOpen ? reader.Show("Password/heading", PasswordForm(reader)) : Spent(reader);
    });
    routes.Post("/letter", [this](const Call& call) { return TakePassword(call); });
}

Answer AccountPages::SendLetter(const Call& call, const std::string& greeting) {
    const std::string to = Accounts::Spelled(call.Field("account"));
    const auto reader = _pages->For(call);
    if (!IsAddress(to)) {
        return reader.Show("Register/refused", reader.Paragraphs("Register/refused_text") + AddressForm(reader), 400);
    }
    const std::string key = ToHex(RandomBytes(16));
    const std::string letter = reader.Page(
        "Password/heading", "<p><small>" + reader.Say("Letter/to") + ": " + WebPages::Escape(to) + "</small></p>\n" +
                                reader.Paragraphs(greeting) + "<a class=\"button\" href=\"" + _address +
                                "/letter?key=" + key + "&language=" + reader.Code() + "\">" +
                                reader.Say("Letter/open") + "</a>\n" + reader.Paragraphs("Letter/ignore"));
    _database.Transaction([&] {
        const std::int64_t now = ToUnixSeconds(_clock.UtcNow());
        _database.Run("DELETE FROM letters WHERE made < ?", {now - kOpenSeconds});
        _database.Run("INSERT INTO letters (hash, address, made) VALUES (?, ?, ?)", {HashOf(key), to, now});
        const std::string number = _database.Run("SELECT last_insert_rowid()")[0][0];
        Files::WriteAtomically(_letters + "/" + number + ".html", letter);
    });
    return reader.Show("Register/sent", reader.Paragraphs("Register/sent_text"));
}

std::string AccountPages::HashOf(const std::string& key) const { return Accounts::HashOf(_address + key); }

std::optional<std::string> AccountPages::AddressOf(const std::string& key) {
    const auto rows = _database.Run("SELECT address FROM letters WHERE hash = ? AND made >= ?",
                                    {HashOf(key), ToUnixSeconds(_clock.UtcNow()) - kOpenSeconds});
    return rows.empty() ? std::nullopt : std::optional(rows[0][0]);
}

Answer AccountPages::TakePassword(const Call& call) {
    const std::string key = call.Field("key"), secret = call.Field("secret");
    const auto reader = _pages->For(call);
    if (!Passwords::IsAllowed(secret)) {
        return reader.Show("Password/refused", PasswordForm(reader), 400);
    }
    const std::string hash = Passwords::Hash(secret);
    return _database.Transaction([&] {
        const auto address = AddressOf(key);
        if (!address) return Spent(reader);
        _accounts.SetPassword(*address, hash);
        _database.Run("DELETE FROM letters WHERE address = ?", {*address});
        return reader.Show("Password/done", reader.Paragraphs("Password/done_text"));
    });
}

}  // namespace StandIn
