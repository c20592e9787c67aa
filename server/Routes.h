#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace httplib {
struct Request;
}

namespace StandIn {

// A request as a service reads it.
class Call {
public:
    Call(const httplib::Request& request, std::string_view below) : _request(request), _below(below) {}

    // What follows the route's own path, for one that ends with "/".
    std::string_view Below() const { return _below; }
    // Empty texts for what isn't there.
    std::string Header(const std::string& name) const;
    std::string Field(const std::string& name) const;  // of the query or the form
    // What the body says, into a record that names its members. Refuses a body that doesn't fit.
    template <class T>
    T Body() const {
        T body{};
        ReadBody(&body, Engine::TypeOf<T>());
        return body;
    }

private:
    void ReadBody(void* into, const Engine::TypeRecord& type) const;

    const httplib::Request& _request;
    std::string_view _below;
};

struct Answer {
    std::string body;
    std::string type = "application/json";
    std::vector<std::pair<std::string, std::string>> headers = {};
    int status = 200;
};

// Ends a call with a code that the client understands.
class Refusal : public Engine::Exception {
public:
    explicit Refusal(std::string code, std::string description = {}, int status = 400)
        : Exception(code + ": " + description),
          code(std::move(code)),
          description(std::move(description)),
          status(status) {}
    std::string code, description;
    int status;
};

// Who answers what. A path that ends with "/" stands for all below it; the longest one that fits answers.
class Routes {
public:
    using Handler = std::function<Answer(const Call&)>;

    void Get(std::string path, Handler handler) { _handlers["GET " + std::move(path)] = std::move(handler); }
    void Post(std::string path, Handler handler) { _handlers["POST " + std::move(path)] = std::move(handler); }

    Answer Handle(const httplib::Request& request) const;

private:
    std::map<std::string, Handler, std::less<>> _handlers;
};

}  // namespace StandIn
