#pragma once

#include <string>
#include <string_view>

namespace Engine {

// An absolute address in its canonical form: "HTTP://a.example" reads as "http://a.example/".
class Uri {
public:
    // Throws when the text is no absolute address.
    explicit Uri(std::string_view text);

    // The address that a link on this page leads to. Throws when the link can't be read.
    Uri Resolve(std::string_view link) const;

    const std::string& Text() const { return _text; }
    // For logs: secrets travel in the query.
    std::string TextWithoutQuery() const { return _text.substr(0, _text.find_first_of("?#")); }
    std::string Scheme() const { return _text.substr(0, _text.find(':')); }
    // The server alone: "http://a.example:8080".
    std::string Origin() const { return _text.substr(0, _text.find('/', _text.find("://") + 3)); }
    bool IsOnThisMachine() const;

    // A text as a value in a query, or as one segment of a path.
    static std::string Encode(std::string_view text);

    friend bool operator==(const Uri&, const Uri&) = default;

private:
    std::string _text;
};

}  // namespace Engine
