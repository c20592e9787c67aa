#pragma once

#include <string>
#include <string_view>

#include "engine/text/Localization.h"
#include "server/Routes.h"

namespace StandIn {

// What the servers show to a browser: pages that look like the game, in the language of whoever reads them.
class WebPages {
public:
    // Their texts are in server/pages of the content; "address" is where browsers find these servers.
    WebPages(const std::string& content, std::string address);

    // The terms with all that is to be read beside them, and what every page needs. The routes end before the pages.
    void AddTo(Routes& routes) const;

    // Texts for one reader.
    class Reader {
    public:
        // "ja", as pages and addresses name his language.
        std::string Code() const;
        // A term's text, ready to stand in a page; each of its lines is a paragraph if wished.
        std::string Say(std::string_view term) const;
        std::string Paragraphs(std::string_view term) const;
        // Below the heading stands what the caller has made of escaped texts.
        std::string Page(std::string_view headingTerm, const std::string& content) const;
        Answer Show(std::string_view headingTerm, const std::string& content, int status = 200) const;

    private:
        friend WebPages;
        Reader(const WebPages& pages, const std::string& language) : _pages(pages), _language(language) {}
        const WebPages& _pages;
        const std::string& _language;
    };
    // His language is the one that the address names ("language=ja_JP"), or else his browser's.
    Reader For(const Call& call) const;

    // Whatever somebody has written, as text of a page or between the quotes of an attribute.
    static std::string Escape(std::string_view text);

private:
    const std::string _address;
    Engine::LocalizationSource _texts;
    std::string _frame, _picture;
    std::string _credits;  // libraries and fonts with their licences, as rows of a table
};

}  // namespace StandIn
