#include "server/WebPages.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace StandIn {

using namespace Engine;

namespace {

// What browsers call a language, by how it begins, and what the texts call it.
struct Tongue {
    std::string_view tag, name, lang;
};
constexpr Tongue kTongues[] = {
    {"zh-tw", "Chinese (Traditional)", "zh-TW"},
    {"zh-hk", "Chinese (Traditional)", "zh-TW"},
    {"zh-hant", "Chinese (Traditional)", "zh-TW"},
    {"zh", "Chinese (Simplified)", "zh-CN"},
    {"ja", "Japanese", "ja"},
    {"ko", "Korean", "ko"},
    {"en", "English", "en"},
};

// The first that we speak of "ja-JP,ja;q=0.9,en"; browsers begin with the one they like best.
const Tongue& BestOf(std::string wanted) {
    for (char& c : wanted) c = c == '_' ? '-' : c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    for (std::size_t begin = 0; begin < wanted.size();) {
        const std::size_t end = std::min(wanted.find(',', begin), wanted.size());
        begin = std::min(wanted.find_first_not_of(' ', begin), end);
        const std::string_view tag = std::string_view(wanted).substr(begin, end - begin);
        for (const Tongue& tongue : kTongues) {
            if (tag.starts_with(tongue.tag)) return tongue;
        }
        begin = end + 1;
    }
    return *std::ranges::find(kTongues, "en", &Tongue::tag);
}

void Fill(std::string& page, std::string_view name, std::string_view value) {
    const std::string place = "{[" + std::string(name) + "]}";
    for (std::size_t at = 0; (at = page.find(place, at)) != std::string::npos; at += value.size()) {
        page.replace(at, place.size(), value);
    }
}

}  // namespace

WebPages::WebPages(const std::string& content, std::string address)
    : _address(std::move(address)), _frame(Files::Read(content + "/server/pages/page.html")) {
    // Servers without the drawings show plain colours.
    const std::string picture = content + "/art/pictures/GoldMeadow_loading.svg";
    if (Files::Exists(picture)) _picture = Files::Read(picture);
    const std::string texts = content + "/server/pages/texts.json", credits = content + "/server/pages/credits.json";
    ReadJson(Files::Read(texts), _texts, {.file = texts, .strict = true, .uniqueNames = true});
    for (const auto& [name, licence] : Json::Parse(Files::Read(credits)).Members()) {
        _credits += "<tr><td>" + Escape(name) + "</td><td>" + Escape(licence.Text()) + "</td></tr>\n";
    }
}

void WebPages::AddTo(Routes& routes) const {
    // One page for all: the game leads to its parts by their names.
    routes.Get("/tos", [this](const Call& call) {
        const Reader reader = For(call);
        std::string content = reader.Paragraphs("Terms/text");
        content +=
            "<h2 id=\"privacy\">" + reader.Say("Privacy/heading") + "</h2>\n" + reader.Paragraphs("Privacy/text");
        content +=
            "<h2 id=\"credits\">" + reader.Say("Credits/heading") + "</h2>\n" + reader.Paragraphs("Credits/text");
        content += "<table>\n" + _credits + "</table>\n";
        return reader.Show("Terms/heading", content);
    });
    routes.Get("/privacy", [this](const Call& call) {
        const Reader reader = For(call);
        return reader.Show("Privacy/heading", reader.Paragraphs("Privacy/text"));
    });
    routes.Get("/pages/evening.svg", [this](const Call&) { return Answer{_picture, "image/svg+xml"}; });
}

std::string WebPages::Escape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        switch (c) {
            case '&': escaped += "&amp;"; break;
            case '<': escaped += "&lt;"; break;
            case '>': escaped += "&gt;"; break;
            case '"': escaped += "&quot;"; break;
            case '\'': escaped += "&#39;"; break;
            default: escaped += c;
        }
    }
    return escaped;
}

WebPages::Reader WebPages::For(const Call& call) const {
    const std::string chosen = call.Field("language");
    const Tongue& tongue = BestOf(chosen.empty() ? call.Header("Accept-Language") : chosen);
    const auto language = std::ranges::find(_texts.languages, tongue.name);
    return {*this, language == _texts.languages.end() ? _texts.languages.at(0) : *language};
}

std::string WebPages::Reader::Code() const {
    return std::string(std::ranges::find(kTongues, _language, &Tongue::name)->lang);
}

std::string WebPages::Reader::Say(std::string_view term) const {
    const std::string* const text = _pages._texts.Find(term, _language);
    return Escape(text ? *text : term);
}

std::string WebPages::Reader::Paragraphs(std::string_view term) const {
    std::string paragraphs = "<p>";
    for (const char c : Say(term)) paragraphs += c == '\n' ? "</p>\n<p>" : std::string(1, c);
    return paragraphs + "</p>\n";
}

std::string WebPages::Reader::Page(std::string_view headingTerm, const std::string& content) const {
    std::string page = _pages._frame;
    Fill(page, "language", Code());
    Fill(page, "address", Escape(_pages._address));
    Fill(page, "heading", Say(headingTerm));
    Fill(page, "content", content);
    return page;
}

Answer WebPages::Reader::Show(std::string_view headingTerm, const std::string& content, int status) const {
    return {.body = Page(headingTerm, content), .type = "text/html; charset=utf-8", .status = status};
}

}  // namespace StandIn
