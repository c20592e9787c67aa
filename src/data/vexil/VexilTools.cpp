#include "data/vexil/VexilTools.h"

#include <array>
#include <mutex>

#include "async/monads/ThreadedMonad.h"
#include "engine/io/Files.h"

namespace Tavrin::Vexil {
namespace {

using namespace Tessel;
using Engine::Files::FolderOf;
using VexilTools::AnyData;
using VexilTools::Decoder;

// A worker that nobody waits for any more may still be busy in a folder when the next one comes.
std::mutex& LockOf(const std::string& folder) {
    static std::array<std::mutex, 16> locks;
    return locks[std::hash<std::string>()(folder) % locks.size()];
}

std::string ReadFromCache(const std::string& path) {
    const std::scoped_lock lock(LockOf(FolderOf(path)));
    return Engine::Files::Read(path);
}

MonadPtr<AnyData> OnWorker(std::function<AnyData()> work) {
    return std::make_shared<ThreadedMonad<AnyData>>(std::move(work));
}

}  // namespace

AnyData VexilTools::AsColumns(std::string_view bytes) {
    return std::make_shared<DataParser::Columns>(DataParser::Dynamic(bytes));
}

std::string VexilTools::CachePath(const std::string& dataPath, const std::string& dataSet, const std::string& tagUUid,
                                  const std::string& revUuid) {
    return Engine::Files::JoinSafe(dataPath, "vexil/" + dataSet + "/" + tagUUid + "/" + revUuid);
}

void VexilTools::WriteToCache(const std::string& path, std::string_view data) {
    const std::scoped_lock lock(LockOf(FolderOf(path)));
    if (Engine::Files::Exists(path)) return;
    Engine::Files::Delete(FolderOf(path));
    Engine::Files::WriteAtomically(path, data);
}

MonadPtr<RevisionData<void>> VexilTools::Fetch(const DataSet& dataSet, const std::string& tagUUid, Decoder decode) {
    return Monad::Do<RevisionData<void>>([=](IReturn<RevisionData<void>>& job) -> Routine {
        const Latest latest = co_yield dataSet.GetLatest(tagUUid);
        const auto bytes = std::make_shared<const std::string>(co_yield dataSet.GetDataBytes(latest.UUID));
        const AnyData data = co_yield OnWorker([=] { return decode(*bytes); });
        job.Accept({latest.RevisionID, data});
    });
}

MonadPtr<RevisionData<void>> VexilTools::Cache(const DataSet& dataSet, const std::string& tagUUid, std::string dataPath,
                                               Decoder decode) {
    return Monad::Do<RevisionData<void>>([=](IReturn<RevisionData<void>>& job) -> Routine {
        const Latest latest = co_yield dataSet.GetLatest(tagUUid);
        const std::string path = CachePath(dataPath, dataSet.Name(), tagUUid, latest.UUID);
        const auto cached = OnWorker([=] { return decode(ReadFromCache(path)); });
        co_yield cached->Do();
        if (!cached->Error()) {
            job.Accept({latest.RevisionID, cached->Result()});
            co_return;
        }
        const auto bytes = std::make_shared<const std::string>(co_yield dataSet.GetDataBytes(latest.UUID));
        const AnyData data = co_yield OnWorker([=] {
            WriteToCache(path, *bytes);
            return decode(*bytes);
        });
        job.Accept({latest.RevisionID, data});
    });
}

}  // namespace Tavrin::Vexil
