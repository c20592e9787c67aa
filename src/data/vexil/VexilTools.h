#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "async/monads/Monad.h"
#include "data/vexil/DataParser.h"
#include "data/vexil/VexilClient.h"

namespace Tavrin::Vexil {

// What a tag names: a record whose members are the tables, and its number.
template <class T>
struct RevisionData {
    std::uint64_t Revision = 0;
    std::shared_ptr<T> Data;
};

// Two ways to a tag's revision. Reading, writing and decoding are done on workers.
namespace VexilTools {

// A decoded revision, whatever its record.
using AnyData = std::shared_ptr<void>;
using Decoder = std::function<AnyData(std::string_view bytes)>;
Tessel::MonadPtr<RevisionData<void>> Fetch(const DataSet& dataSet, const std::string& tagUUid, Decoder decode);
Tessel::MonadPtr<RevisionData<void>> Cache(const DataSet& dataSet, const std::string& tagUUid, std::string dataPath,
                                           Decoder decode);

template <class T>
AnyData Decode(std::string_view bytes) {
    return std::make_shared<T>(DataParser::Static<T>(bytes));
}
// For a data set without a record: Fetch(dataSet, tag, AsColumns)->Map(As<DataParser::Columns>)
AnyData AsColumns(std::string_view bytes);
template <class T>
RevisionData<T> As(const RevisionData<void>& any) {
    return {any.Revision, std::static_pointer_cast<T>(any.Data)};
}

// Downloads it.
template <class T>
Tessel::MonadPtr<RevisionData<T>> Fetch(const DataSet& dataSet, const std::string& tagUUid) {
    return Fetch(dataSet, tagUUid, Decode<T>)->Map(As<T>);
}

// Downloads it only if it isn't the one that lies below the program's data path, where it is kept from then on. What is
// kept there is of no use before the service has said that it is the latest.
template <class T>
Tessel::MonadPtr<RevisionData<T>> Cache(const DataSet& dataSet, const std::string& tagUUid, std::string dataPath) {
    return Cache(dataSet, tagUUid, std::move(dataPath), Decode<T>)->Map(As<T>);
}

// Where a revision is kept.
std::string CachePath(const std::string& dataPath, const std::string& dataSet, const std::string& tagUUid,
                      const std::string& revUuid);
// The folder of a tag holds one revision: the last one makes room first. One that is there stays as it is.
void WriteToCache(const std::string& path, std::string_view data);

}  // namespace VexilTools
}  // namespace Tavrin::Vexil
