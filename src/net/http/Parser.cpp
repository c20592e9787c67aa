#include "net/http/Parser.h"

#include "engine/data/Json.h"

namespace Tavrin::Net::Parser {

bool ParseJSON(std::string_view data, void* into, const Engine::TypeRecord& type) {
    if (data.empty()) return false;
    const Engine::Json tree = Engine::Json::Parse(data);
    Engine::FromJson(tree, into, type, {});
    return !tree.IsNull();
}

std::string WriteJSON(const void* value, const Engine::TypeRecord& type) {
    return Engine::ToJson(value, type, {}).ToText();
}

}  // namespace Tavrin::Net::Parser
