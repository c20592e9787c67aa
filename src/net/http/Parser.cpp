#include "net/http/Parser.h"

#include "engine/data/Json.h"

namespace Tavrin::Net::Parser {

void ParseJSON(std::string_view data, void* into, const Engine::TypeRecord& type) {
    if (!data.empty()) Engine::FromJson(Engine::Json::Parse(data), into, type, {});
}

std::string WriteJSON(const void* value, const Engine::TypeRecord& type) {
    return Engine::ToJson(value, type, {}).ToText();
}

}  // namespace Tavrin::Net::Parser
