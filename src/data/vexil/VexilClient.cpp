#include "data/vexil/VexilClient.h"

#include <algorithm>

#include "engine/wire/MessagePack.h"
#include "net/http/Request.h"

namespace Tavrin::Vexil {
namespace {

constexpr std::size_t kLongestName = 64;

}  // namespace

bool IsSoundName(std::string_view name) {
    const auto isSound = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-';
    };
    return !name.empty() && name.size() <= kLongestName && std::ranges::all_of(name, isSound);
}

Latest LatestParser::Parse(std::string_view data) {
    Latest latest = Engine::ReadMessagePack<Latest>(data);
    if (!IsSoundName(latest.UUID)) throw Engine::Exception("the name of the latest revision is unsound");
    return latest;
}

template <class T, class Parse>
Tessel::MonadPtr<T> DataSet::Get(std::string_view what, const std::string& name, std::string_view end,
                                 Parse parse) const {
    if (!IsSoundName(name)) {
        return Tessel::Monad::Failed<T>(std::make_shared<Net::RequestException>(
            std::make_shared<Net::RequestError>("PARSE_ERROR", "\"" + name + "\" is no name of a tag or a revision")));
    }
    const std::string address =
        _storageURI + "/" + _dataSet + "/" + std::string(what) + "/" + name + "/" + std::string(end);
    return Net::Request<T>::Make(*_http, Engine::Uri(address), Engine::HttpMethod::Get, parse);
}

Tessel::MonadPtr<Latest> DataSet::GetLatest(const std::string& tagUUID) const {
    return Get<Latest>("client_latest", tagUUID, "latest", LatestParser::Parse);
}

Tessel::MonadPtr<std::string> DataSet::GetDataBytes(const std::string& uuid) const {
    return Get<std::string>("client_gamedata", uuid, "default/gamedata",
                            [](std::string_view body) { return std::string(body); });
}

VexilClient::VexilClient(Engine::Http& http, std::string storageURI) : _http(http), _storageURI(std::move(storageURI)) {
    const Engine::Uri address(_storageURI);
    if (address.Scheme() != "https" && !address.IsOnThisMachine()) {
        throw Engine::Exception(_storageURI + " isn't encrypted: it could send any data");
    }
}

}  // namespace Tavrin::Vexil
