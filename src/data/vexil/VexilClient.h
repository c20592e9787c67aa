#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "async/monads/Monad.h"
#include "engine/data/Fields.h"
#include "engine/net/Http.h"

namespace Tavrin::Vexil {

// The revision that is published under a tag.
struct Latest {
    std::string UUID;
    std::int64_t CreatedAt = 0;
    std::int64_t PublishedAt = 0;
    std::uint64_t RevisionID = 0;

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("I").Required(), UUID);
        v(Engine::Key("CT").Required(), CreatedAt);
        v(Engine::Key("PT").Required(), PublishedAt);
        v(Engine::Key("R").Required(), RevisionID);
    }
};

namespace LatestParser {
// Throws for anything but a whole record with a sound name.
Latest Parse(std::string_view data);
}  // namespace LatestParser

// Tags and revisions become parts of addresses and paths: whether this name leads nowhere else.
bool IsSoundName(std::string_view name);

// A data set of the service. What it returns sends nothing until it is run.
class DataSet {
public:
    const std::string& Name() const { return _dataSet; }
    Tessel::MonadPtr<Latest> GetLatest(const std::string& tagUUID) const;
    // A revision as it was published.
    Tessel::MonadPtr<std::string> GetDataBytes(const std::string& uuid) const;

private:
    friend class VexilClient;
    DataSet(Engine::Http& http, std::string storageURI, std::string dataSet)
        : _http(&http), _storageURI(std::move(storageURI)), _dataSet(std::move(dataSet)) {}

    template <class T, class Parse>
    Tessel::MonadPtr<T> Get(std::string_view what, const std::string& name, std::string_view end, Parse parse) const;

    Engine::Http* _http;
    std::string _storageURI, _dataSet;
};

// The data-table service: data sets in revisions, of which each tag names one.
class VexilClient {
public:
    // Revisions aren't signed: throws for an address without encryption that isn't on this machine.
    VexilClient(Engine::Http& http, std::string storageURI);

    DataSet WithDataSet(std::string dataSet) const { return {_http, _storageURI, std::move(dataSet)}; }

private:
    Engine::Http& _http;
    std::string _storageURI;
};

}  // namespace Tavrin::Vexil
