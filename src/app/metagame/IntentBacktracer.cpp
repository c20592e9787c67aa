#include "app/metagame/IntentBacktracer.h"

namespace Tavrin::Omber {

using Engine::Exception;
using Gyre::Intent;
using Gyre::Routine;
using Tessel::IReturn;

void IntentBacktracer::Add(std::string key, Intent intent) {
    if (key.empty()) throw Exception("an argument is missing: key");
    if (!_backMap.emplace(key, std::move(intent)).second) throw Exception("there are two ways back to " + key);
}

Intent IntentBacktracer::Make(std::string key, Intent intent) {
    return Intent([this, key, intent](IReturn<Intent>& ret) {
        _keys.push_back(key);
        return intent(ret);
    });
}

Routine IntentBacktracer::Back(IReturn<Intent>& ret) {
    if (_keys.empty()) throw Exception("there is no page to go back to");
    const std::string key = std::move(_keys.back());
    _keys.pop_back();
    const auto way = _backMap.find(key);
    if (way == _backMap.end()) throw Exception("there is no way back to " + key);
    return way->second(ret);
}

}  // namespace Tavrin::Omber
