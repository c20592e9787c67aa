#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

#include "data/player/GashaponPackInfo.h"

namespace Tavrin::Omber {

// The packs that the player may summon from, and the one that he looks at. It keeps its place when the list changes.
class GashaponSelectInfo {
public:
    const std::vector<GashaponPackInfo>& Packs() const { return _packs; }
    void SetPacks(std::vector<GashaponPackInfo> newPacks) { _packs = std::move(newPacks); }
    // The player has called from one of them, until the server tells of them anew.
    void CountRolls(std::string_view id, int count) {
        const auto pack = std::ranges::find(_packs, id, &GashaponPackInfo::Id);
        if (pack != _packs.end()) pack->RollCount += count;
    }

    // The first one if there is no such pack.
    void SelectById(std::string_view id) {
        const auto pack = std::ranges::find(_packs, id, &GashaponPackInfo::Id);
        _index = pack == _packs.end() ? 0 : static_cast<int>(pack - _packs.begin());
    }
    void SelectByIndex(int index) { _index = Limited(index); }
    int CurrentIndex() const { return Limited(_index); }
    // None when there are no packs.
    const GashaponPackInfo* CurrentPack() const {
        return _packs.empty() ? nullptr : &_packs[static_cast<std::size_t>(CurrentIndex())];
    }

private:
    int Limited(int index) const { return std::max(std::min(index, static_cast<int>(_packs.size()) - 1), 0); }

    std::vector<GashaponPackInfo> _packs;
    int _index = 0;
};

}  // namespace Tavrin::Omber
