#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/assets/Bundle.h"
#include "engine/core/App.h"
#include "engine/core/Queues.h"
#include "engine/core/Worker.h"

namespace Engine {

// A bundle that a worker opens. It is done in a later frame, and can't be cancelled.
class BundleOpening {
public:
    explicit BundleOpening(std::string path) : _path(std::move(path)) {}

    bool IsDone() const { return _done; }
    // None before it is done, and when the file is no good; the log says why.
    const std::shared_ptr<Engine::Bundle>& Bundle() const { return _done ? _bundle : kNone; }

private:
    friend class Bundles;
    static const std::shared_ptr<Engine::Bundle> kNone;

    std::string _path, _fault;
    std::shared_ptr<Engine::Bundle> _bundle;
    std::atomic<bool> _read = false;  // the worker has left it
    bool _done = false;
};

// One asset on its way out of an open bundle.
class AssetLoading {
public:
    bool IsDone() const { return _done; }
    // None before it is done, and when there is no such asset.
    const std::shared_ptr<AssetSlot>& Asset() const { return _asset; }

private:
    friend class Bundles;
    std::shared_ptr<Bundle> _bundle;
    const std::type_info* _type = nullptr;
    std::string _name;
    std::shared_ptr<AssetSlot> _asset;
    bool _done = false;
};

// The open bundles. What is in them is among the program's assets until they are closed, and is loaded a little in each
// frame.
class Bundles : public AppPart {
public:
    explicit Bundles(App& app);
    ~Bundles() override;
    void Close() override;

    std::shared_ptr<BundleOpening> Open(std::string path);
    // Whether a worker is still busy with one.
    bool IsOpening() const { return !_opening.empty(); }
    // By its name in the bundle. Whoever lets go of the answer no longer wants it.
    std::shared_ptr<AssetLoading> Load(std::shared_ptr<Bundle> bundle, std::string_view name,
                                       const std::type_info& type);
    // Closes it. Assets that were taken from it stay as they are, or read as none from now on.
    void Unload(const std::shared_ptr<Bundle>& bundle, bool withAssets);

private:
    using Queue = BlockingQueue<std::shared_ptr<BundleOpening>>;

    void Update();
    void Finish(BundleOpening& opening);

    Assets& _assets;
    std::shared_ptr<Queue> _queue;
    Worker _worker;
    std::vector<std::shared_ptr<BundleOpening>> _opening;
    std::deque<std::weak_ptr<AssetLoading>> _loading;
};

}  // namespace Engine
