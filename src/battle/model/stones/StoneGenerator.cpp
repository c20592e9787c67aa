#include "battle/model/stones/StoneGenerator.h"

#include <algorithm>

#include "async/util/CommonUtility.h"
#include "engine/core/Error.h"

namespace BattleModel {

void AttachTombEffectStoneModifier::ApplyTo(Stone& stone) const {
    if (stone.StoneType() == _stoneType) stone.AttachEffect(Effect::Tomb);
}

// ---- StoneGenerator ------------------------------------------------------------------------------------------------

void StoneGenerator::Reset() {
    _stoneGenerationWeight.fill(1);
    _generatedStoneCount.fill(0);
}

ColorCounts StoneGenerator::CalculateSkewedWeight(const ColorCounts& stoneCount, const ColorCounts& stoneWeight) {
    constexpr int kLargestShift = 30;
    const int most = std::ranges::max(stoneCount);
    ColorCounts skewed;
    for (std::size_t i = 0; i < skewed.size(); ++i) {
        skewed[i] = stoneWeight[i] << std::min(most - stoneCount[i], kLargestShift);
    }
    return skewed;
}

StonePtr StoneGenerator::Next(int) {
    const int color =
        CommonUtility::WeightedRandom(CalculateSkewedWeight(_generatedStoneCount, _stoneGenerationWeight), _random);
    ++_generatedStoneCount[static_cast<std::size_t>(color)];
    auto stone = std::make_shared<Stone>(ColorOfIndex(color), Effect::Normal);
    for (const auto& modifier : _stoneModifierList) modifier->ApplyTo(*stone);
    return stone;
}

void StoneGenerator::AddStoneModifier(std::unique_ptr<StoneModifier> modifier) {
    _stoneModifierList.push_back(std::move(modifier));
}

void StoneGenerator::RemoveStoneModifier(int id) {
    std::erase_if(_stoneModifierList, [id](const auto& modifier) { return modifier->Id() == id; });
}

bool StoneGenerator::HasStoneModifier(int id) const {
    return std::ranges::any_of(_stoneModifierList, [id](const auto& modifier) { return modifier->Id() == id; });
}

// ---- TutorialStoneGenerator ----------------------------------------------------------------------------------------

void TutorialStoneGenerator::SetTutorialPattern(Pattern pattern) {
    const auto isColor = [](StoneType type) { return type == W || type == B || type == G; };
    const auto isRow = [&](const auto& row) { return !row.empty() && std::ranges::all_of(row, isColor); };
    if (pattern.size() < _nextPatternColumnIndex.size() || !std::ranges::all_of(pattern, isRow)) {
        throw Exception("A tutorial's board needs one or more colours in each of its two rows");
    }
    _tutorialPatten = std::move(pattern);
}

StonePtr TutorialStoneGenerator::Next(int rowToGenerateOn) {
    const auto row = static_cast<std::size_t>(rowToGenerateOn);
    const auto& colors = _tutorialPatten[row];
    const std::size_t position = std::min(_nextPatternColumnIndex[row]++, colors.size() - 1);
    return std::make_shared<Stone>(colors[position], Effect::Normal);
}

}  // namespace BattleModel
