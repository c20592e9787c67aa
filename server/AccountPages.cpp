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

// The heading, and what stands below it as HTML.
Answer Page(const std::string& heading, const std::string& content) {
    return {
        "<!DOCTYPE html>\n<html lang=\"en\"><head><meta charset=\"utf-8\"><meta name=\"referrer\" "
        "content=\"no-referrer\"><meta name=\"viewport\" content=\"width=device-width\"><title>" +
            heading +
            "</title><style>body{font:18px/1.5 Quicksand,sans-serif;max-width:34em;margin:3em auto;padding:0 1em;"
            "background:#fff6de;color:#4a2412}input,button{font:inherit;padding:.4em .8em;margin:.2em 0}"
            "</style></head><body><h1>" +
            heading + "</h1>\n" + content + "\n</body></html>\n",
        "text/html; charset=utf-8"};
}

const std::string kAddressForm =
    "<form method=\"post\"><input name=\"account\" type=\"email\" required placeholder=\"E-mail address\"> "
    "<button>Send me a letter</button></form>";

Answer Bad(Answer page) {
    page.status = 400;
    return page;
}

std::string PasswordRule() { return "<p>Six characters at least, with a letter or a digit among them.</p>"; }

std::string PasswordForm(const std::string& key) {
    return "<form method=\"post\" action=\"/letter\"><input type=\"hidden\" name=\"key\" value=\"" + key +
           "\"><input name=\"secret\" type=\"password\" required minlength=\"6\" autocomplete=\"new-password\"> "
           "<button>Keep it</button></form>" +
           PasswordRule();
}

Answer Spent() {
    return Bad(
        Page("This Link Is Spent", "<p>It was used, or has waited for more than a day. Ask for another one.</p>"));
}

// It is written into a letter's head, and has to be one that the game's form takes.
bool IsAddress(const std::string& text) {
    return text.size() <= 200 && Tavrin::TavrinPass::IsEmailAddress(text) &&
           std::ranges::none_of(text, [](char c) { return static_cast<unsigned char>(c) <= ' ' || c == 127; });
}

}  // namespace

void AccountPages::AddTo(Routes& routes, const std::string& address) {
    struct Way {
        const char *path, *heading, *text, *greeting;
    };
    static constexpr Way kWays[] = {
        {"/register", "New Here?", "<p>Tell us where a letter finds you. It brings a link to a password.</p>",
         "Somebody would like to come in, and says that it's you.\nChoose a password here"},
        {"/forgot", "Forgotten?",
         "<p>It happens to everybody who has lived through eleven years of one evening. Where shall the letter go?</p>",
         "Passwords get lost between two suppers.\nChoose a new one here"},
    };
    for (const Way& way : kWays) {
        routes.Get(way.path, [way](const Call&) { return Page(way.heading, way.text + kAddressForm); });
        routes.Post(way.path,
                    [this, way, address](const Call& call) { return SendLetter(call, address, way.greeting); });
    }
    // Whoever only looks at the link hasn't used it: mail programs do.
    routes.Get("/letter", [this](const Call& call) {
        const std::string key = call.Field("key");
        const bool isOpen = _database.Transaction([&] { return AddressOf(key).has_value(); });
        return isOpen ? Page("A Password", PasswordForm(key)) : Spent();
    });
    routes.Post("/letter", [this](const Call& call) { return TakePassword(call); });

    routes.Get("/tos", [](const Call&) {
        return Page("Terms of Service",
                    "<p>Be kind to the others at the table. What you win is yours for as long as the servers stand. "
                    "They stand on this machine alone, and nothing that you pay with here is money.</p>");
    });
    routes.Get("/privacy", [](const Call&) {
        return Page("Privacy",
                    "<p>We keep your address, a password that we can't read, how and on which device you play, what "
                    "you buy, and what you say at your guild's table. Other players see your profile, when you were "
                    "last here, and what you say there.</p>");
    });
}

Answer AccountPages::SendLetter(const Call& call, const std::string& address, const std::string& greeting) {
    const std::string to = Accounts::Spelled(call.Field("account"));
    if (!IsAddress(to)) throw Refusal("INVALID_ARGUMENT", "this is no address");
    const std::string key = ToHex(RandomBytes(16));
    _database.Transaction([&] {
        const std::int64_t now = ToUnixSeconds(_clock.UtcNow());
        _database.Run("DELETE FROM letters WHERE made < ?", {now - kOpenSeconds});
        _database.Run("INSERT INTO letters (hash, address, made) VALUES (?, ?, ?)", {Accounts::HashOf(key), to, now});
        const std::string number = _database.Run("SELECT last_insert_rowid()")[0][0];
        Files::WriteAtomically(_letters + "/" + number + ".txt", "To: " + to + "\nSubject: Omber\n\n" + greeting +
                                                                     ": " + address + "/letter?key=" + key +
                                                                     "\nIf it wasn't you, do nothing. We are good at "
                                                                     "waiting.\n");
    });
    return Page("A Letter Is on Its Way", "<p>It brings a link that works once.</p>");
}

std::optional<std::string> AccountPages::AddressOf(const std::string& key) {
    const auto rows = _database.Run("SELECT address FROM letters WHERE hash = ? AND made >= ?",
                                    {Accounts::HashOf(key), ToUnixSeconds(_clock.UtcNow()) - kOpenSeconds});
    return rows.empty() ? std::nullopt : std::optional(rows[0][0]);
}

Answer AccountPages::TakePassword(const Call& call) {
    const std::string key = call.Field("key"), secret = call.Field("secret");
    if (!Passwords::IsAllowed(secret)) return Bad(Page("That Won't Do", PasswordRule()));
    const std::string hash = Passwords::Hash(secret);
    return _database.Transaction([&] {
        const auto address = AddressOf(key);
        if (!address) return Spent();
        _accounts.SetPassword(*address, hash);
        _database.Run("DELETE FROM letters WHERE address = ?", {*address});
        return Page("Done", "<p>Go back to the game, and come in.</p>");
    });
}

}  // namespace StandIn
