#include "server/Routes.h"

#include <httplib.h>

namespace StandIn {

std::string Call::Header(const std::string& name) const { return _request.get_header_value(name); }

std::string Call::Field(const std::string& name) const { return _request.get_param_value(name); }

void Call::ReadBody(void* into, const Engine::TypeRecord& type) const {
    try {
        Engine::FromJson(Engine::Json::Parse(_request.body), into, type, {});
    } catch (const Engine::Exception& fault) {
        throw Refusal("INVALID_ARGUMENT", fault.what());
    }
}

Answer Routes::Handle(const httplib::Request& request) const {
    std::string path = request.method + " " + request.path;
    std::size_t length = path.size();
    while (true) {
        if (const auto found = _handlers.find(std::string_view(path).substr(0, length)); found != _handlers.end()) {
            return found->second(Call(request, std::string_view(path).substr(length)));
        }
        // To the next folder above.
        const auto slash = length < 2 ? std::string::npos : path.rfind('/', length - 2);
        if (slash == std::string::npos) throw Refusal("NOT_FOUND", request.path, 404);
        length = slash + 1;
    }
}

}  // namespace StandIn
