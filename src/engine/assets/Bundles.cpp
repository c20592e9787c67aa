#include "engine/assets/Bundles.h"

#include <chrono>

#include "engine/assets/BundleManifest.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Worker.h"
#include "engine/data/Json.h"

namespace Engine {
namespace {

// Of a frame, for loading; the last asset may go beyond.
constexpr std::chrono::milliseconds kShare{3};

std::unique_ptr<Asset> LoadManifest(Assets& assets, std::string_view name) {
    const std::string path = std::string(name) + ".json";
    const auto text = assets.Read(path);
    if (!text) throw Exception("there is no file " + path);
    auto manifest = std::make_unique<BundleManifest>();
    ReadJson(*text, *manifest, {.file = path, .strict = true});
    return manifest;
}

}  // namespace

const std::shared_ptr<Bundle> BundleOpening::kNone;

Bundles::Bundles(App& app) : _assets(app.Part<Assets>()) {
    _assets.AddLoader<BundleManifest>(LoadManifest);
    app.At(Phase::Inbox, 1, [this] { Update(); });
}

Bundles::~Bundles() { Close(); }

void Bundles::Close() {
    if (_queue) _queue->Close();
}

std::shared_ptr<BundleOpening> Bundles::Open(std::string path) {
    if (!_queue) {
        _queue = std::make_shared<Queue>();
        _worker = Worker([queue = _queue](const std::stop_token& stop) {
            while (const auto opening = queue->Pop(stop)) {
                try {
                    (*opening)->_bundle = std::make_shared<Bundle>((*opening)->_path);
                } catch (...) {
                    (*opening)->_fault = CurrentError()->Text();
                }
                (*opening)->_read = true;
            }
        });
    }
    auto opening = std::make_shared<BundleOpening>(std::move(path));
    _opening.push_back(opening);
    _queue->Push(opening);
    return opening;
}

std::shared_ptr<AssetLoading> Bundles::Load(std::shared_ptr<Bundle> bundle, std::string_view name,
                                            const std::type_info& type) {
    auto loading = std::make_shared<AssetLoading>();
    loading->_bundle = std::move(bundle);
    loading->_type = &type;
    loading->_name = name;
    _loading.push_back(loading);
    return loading;
}

void Bundles::Unload(const std::shared_ptr<Bundle>& bundle, bool withAssets) {
    _assets.RemoveSource(*bundle);
    bundle->Close();
    if (!withAssets) return;
    for (const auto& [full, name] : bundle->Table().assets) _assets.Unload(name);
}

void Bundles::Finish(BundleOpening& opening) {
    opening._done = true;
    if (opening._bundle) {
        _assets.AddSource(opening._bundle);
    } else {
        Log::Warning(opening._fault);
    }
}

void Bundles::Update() {
    std::erase_if(_opening, [this](const std::shared_ptr<BundleOpening>& opening) {
        if (!opening->_read) return false;
        Finish(*opening);
        return true;
    });

    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + kShare;
    while (!_loading.empty()) {
        const std::shared_ptr<AssetLoading> loading = _loading.front().lock();
        _loading.pop_front();
        if (!loading) continue;
        if (const std::string* const name = loading->_bundle->FindAsset(loading->_name)) {
            loading->_asset = _assets.Load(*loading->_type, *name);
        }
        loading->_done = true;
        loading->_bundle = nullptr;
        if (Clock::now() >= end) return;
    }
}

}  // namespace Engine
