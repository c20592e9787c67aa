#include "battle/view/stage/BattleData.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Log.h"
#include "engine/text/Format.h"

using BattleModel::StoneType;

namespace {

constexpr std::array kColors{StoneType::Gold, StoneType::Black, StoneType::White};
constexpr std::array kSizes{1, 2, 4};

template <class T, std::size_t Count>
std::size_t PlaceIn(const std::array<T, Count>& list, T value) {
    return static_cast<std::size_t>(std::ranges::find(list, value) - list.begin());
}

}  // namespace

void BattleActionRecord::RecordEraseStoneAction(const BattleModel::StoneEraseData& data) {
    const std::size_t color = PlaceIn(kColors, data.Type), size = PlaceIn(kSizes, data.Count);
    if (color == kColors.size() || size == kSizes.size()) {
        const std::string key = Engine::Format("{0}S{1}Count", Engine::NameOf(data.Type), data.Count);
        Engine::Log::Error(Engine::Format("EraseStone record key [{0}] not found in record table.", key));
        return;
    }
    ++_eraseStoneRecord[color][size];
}

int BattleActionRecord::Count(StoneType type, int size) const {
    const std::size_t color = PlaceIn(kColors, type), place = PlaceIn(kSizes, size);
    return color == kColors.size() || place == kSizes.size() ? 0 : _eraseStoneRecord[color][place];
}

int BattleActionRecord::CountOfSize(int size) const {
    return std::accumulate(kColors.begin(), kColors.end(), 0,
                           [&](int sum, StoneType color) { return sum + Count(color, size); });
}

int BattleData::CurrentReviveCost() const {
    return ReviveCost[static_cast<std::size_t>(std::clamp(ReviveCount, 0, static_cast<int>(ReviveCost.size()) - 1))];
}
