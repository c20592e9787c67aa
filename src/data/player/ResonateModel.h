#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/player/LocalStorage.h"

namespace Tavrin::Omber {

// Which heroes' way to the next rank the player knows about: where he has looked, and who lacked something then.
class IResonateModel {
public:
    virtual ~IResonateModel() = default;
    virtual void AddToResonateReadList(const std::string& heroId) = 0;
    virtual bool ContainsInResonateReadList(const std::string& heroId) const = 0;
    virtual void RemoveFromResonateReadList(const std::string& heroId) = 0;
    virtual void AddToLastNotRankUpList(const std::string& heroId) = 0;
    virtual bool ContainsInLastNotRankUpList(const std::string& heroId) const = 0;
    virtual void RemoveFromLastNotRankUpList(const std::string& heroId) = 0;
};

// Stores each change at once.
class ResonateModel final : public IResonateModel {
public:
    explicit ResonateModel(IResonateLocalStorage& storage)
        : _storage(storage), _readList(storage.LoadReadIds()), _lastRankUpList(storage.LoadLastRankUpReadIds()) {}

    void AddToResonateReadList(const std::string& heroId) override {
        if (Add(_readList, heroId)) _storage.SaveReadIds(_readList);
    }
    bool ContainsInResonateReadList(const std::string& heroId) const override { return Contains(_readList, heroId); }
    void RemoveFromResonateReadList(const std::string& heroId) override {
        if (std::erase(_readList, heroId) > 0) _storage.SaveReadIds(_readList);
    }
    void AddToLastNotRankUpList(const std::string& heroId) override {
        if (Add(_lastRankUpList, heroId)) _storage.SaveLastRankUpReadIds(_lastRankUpList);
    }
    bool ContainsInLastNotRankUpList(const std::string& heroId) const override {
        return Contains(_lastRankUpList, heroId);
    }
    void RemoveFromLastNotRankUpList(const std::string& heroId) override {
        if (std::erase(_lastRankUpList, heroId) > 0) _storage.SaveLastRankUpReadIds(_lastRankUpList);
    }

private:
    using Ids = std::vector<std::string>;

    static bool Contains(const Ids& ids, const std::string& id) { return std::ranges::find(ids, id) != ids.end(); }
    static bool Add(Ids& ids, const std::string& id) {
        if (Contains(ids, id)) return false;
        ids.push_back(id);
        return true;
    }

    IResonateLocalStorage& _storage;
    Ids _readList, _lastRankUpList;
};

}  // namespace Tavrin::Omber
