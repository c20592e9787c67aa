/*
 * Loads one asset through the asset factory's session, which is looked up when the routine runs
 * and not when the operation is made. A load error is only logged, so the operation ends normally
 * with an empty slot; a missing session throws.
 */
#include "assets/loading/AssetAsyncOperation.h"

#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace AssetBundles {

using Engine::Format;
namespace Log = Engine::Log;
using Tavrin::Tessel::Routine;

Routine AssetAsyncOperation::Prepare() {
    const auto session = _sessions.AssetSessionForAssetFactory;
    if (!session)
        throw Engine::Exception("there is no session that asset \"" + _id.AssetName + "\" could be loaded in");
    const auto loaded = session->LoadAsset(_id, _type);
    co_yield loaded->Do();
    if (loaded->Error()) {
        Log::Error(Format("[AssetFactory] Loading asset [{0}] has encountered error: {1}", _id.AssetName,
                          loaded->Error()->Text()));
    } else {
        _asset = loaded->Result();
    }
}

void AssetAsyncOperation::ReportMissing(std::string_view type) const {
    // An asset in the slot means that the load went well and only the type didn't fit.
    if (_asset && _asset->asset) {
        Log::Error(Format("Cannot cast asset [{0}.{1}] to [{2}].", _id.BundleName, _id.AssetName, type));
    } else {
        Log::Error(
            Format("[AssetFactory] Asset [{0}] loaded from bundle [{1}] is null.", _id.AssetName, _id.BundleName));
    }
}

}  // namespace AssetBundles
