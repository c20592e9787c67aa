#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/model/stones/Stone.h"
#include "engine/math/Random.h"

namespace BattleModel {

// A rule that is applied to every new stone.
class StoneModifier {
public:
    virtual ~StoneModifier() = default;
    virtual int Id() const = 0;
    virtual void ApplyTo(Stone& stone) const = 0;
};

// New stones of one colour are tombs.
class AttachTombEffectStoneModifier : public StoneModifier {
public:
    explicit AttachTombEffectStoneModifier(StoneType type) : _stoneType(type) {}
    static int GetId(StoneType type) { return static_cast<int>(type); }

    int Id() const override { return GetId(_stoneType); }
    void ApplyTo(Stone& stone) const override;

private:
    StoneType _stoneType;
};

// Where a board's new stones come from.
class IStoneGenerator {
public:
    virtual ~IStoneGenerator() = default;
    virtual StonePtr Next(int rowToGenerateOn) = 0;
    virtual void Reset() = 0;
    virtual void AddStoneModifier(std::unique_ptr<StoneModifier> modifier) = 0;
    virtual void RemoveStoneModifier(int id) = 0;
    virtual bool HasStoneModifier(int id) const = 0;
};

// Numbers by colour index.
using ColorCounts = std::array<int, Stone::StoneTypeCount>;

// Draws colours by weight: a colour that lags behind the most dealt one by k stones is 2^k times as likely.
class StoneGenerator : public IStoneGenerator {
public:
    // Draws from the source that new stones share.
    explicit StoneGenerator(Random& random) : _random(random) { Reset(); }

    StonePtr Next(int rowToGenerateOn) override;
    void Reset() override;
    void AddStoneModifier(std::unique_ptr<StoneModifier> modifier) override;
    void RemoveStoneModifier(int id) override;
    bool HasStoneModifier(int id) const override;

    const ColorCounts& StoneGenerationWeight() const { return _stoneGenerationWeight; }
    ColorCounts GetStoneCountCopy() const { return _generatedStoneCount; }
    void OverwriteGeneratedStoneCount(const ColorCounts& count) { _generatedStoneCount = count; }

    static ColorCounts CalculateSkewedWeight(const ColorCounts& stoneCount, const ColorCounts& stoneWeight);

private:
    Random& _random;
    ColorCounts _stoneGenerationWeight;
    ColorCounts _generatedStoneCount;
    std::vector<std::unique_ptr<StoneModifier>> _stoneModifierList;
};

// Deals a written sequence of colours into each row; the last colour repeats for ever.
class TutorialStoneGenerator : public IStoneGenerator {
public:
    static constexpr StoneType W = StoneType::White, B = StoneType::Black, G = StoneType::Gold;
    using Pattern = std::vector<std::vector<StoneType>>;

    TutorialStoneGenerator() = default;
    explicit TutorialStoneGenerator(Pattern pattern) { SetTutorialPattern(std::move(pattern)); }
    // Keeps the positions; Reset() rewinds them.
    void SetTutorialPattern(Pattern pattern);

    StonePtr Next(int rowToGenerateOn) override;
    void Reset() override { _nextPatternColumnIndex = {}; }
    void AddStoneModifier(std::unique_ptr<StoneModifier>) override {}
    void RemoveStoneModifier(int) override {}
    bool HasStoneModifier(int) const override { return false; }

private:
    Pattern _tutorialPatten{{W}, {B}};
    std::array<std::size_t, 2> _nextPatternColumnIndex{};
};

}  // namespace BattleModel
