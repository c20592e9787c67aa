/*
 * Gets the raw rows through the cache and, once they are there, hands them to a second, threaded
 * step that builds the finished data.
 */
#include "data/design/GameDataLoader.h"

#include "async/monads/ThreadedMonad.h"
#include "data/vexil/VexilTools.h"

namespace Tavrin::Omber {

using GameDataPtr = std::shared_ptr<const GameData>;

Tessel::MonadPtr<GameDataPtr> LoadGameData(const Vexil::VexilClient& client, const std::string& tagUUid,
                                           std::string dataPath) {
    const auto raw =
        Vexil::VexilTools::Cache<GameDataRaw>(client.WithDataSet("gamedata"), tagUUid, std::move(dataPath));
    return raw->Then([](const Vexil::RevisionData<GameDataRaw>& revision) -> Tessel::MonadPtr<GameDataPtr> {
        // Nobody else needs the rows any more.
        const auto build = [revision]() -> GameDataPtr {
            // The captured revision is const, but the rows behind its Data pointer aren't, so they
            // can be moved out. This may therefore run only once.
            return std::make_shared<const GameData>(std::move(*revision.Data), revision.Revision);
        };
        return std::make_shared<Tessel::ThreadedMonad<GameDataPtr>>(std::function<GameDataPtr()>(build));
    });
}

}  // namespace Tavrin::Omber
