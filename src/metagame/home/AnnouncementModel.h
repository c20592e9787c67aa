#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/player/LocalStorage.h"

namespace Tavrin::Omber::GUI {

// Which announcements the player has read. Each change is stored at once.
class AnnouncementModel {
public:
    explicit AnnouncementModel(IAnnouncementLocalStorage& storage)
        : _storage(storage), _readList(storage.LoadReadIds()) {}

    void AddToReadList(const std::string& id) {
        if (ContainsInReadList(id)) return;
        _readList.push_back(id);
        _storage.SaveReadIds(_readList);
    }
    bool ContainsInReadList(const std::string& id) const { return std::ranges::find(_readList, id) != _readList.end(); }
    template <class IsOutdated>
    void RemoveOutdatedEntries(IsOutdated isOutdated) {
        if (std::erase_if(_readList, isOutdated) > 0) _storage.SaveReadIds(_readList);
    }

private:
    IAnnouncementLocalStorage& _storage;
    std::vector<std::string> _readList;
};

}  // namespace Tavrin::Omber::GUI
