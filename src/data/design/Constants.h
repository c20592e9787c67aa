#pragma once

#include <string>
#include <vector>

#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

struct ConstantRaw;
struct TextRaw;

// Numbers that designers have named. One that is missing throws when it is asked for.
class ConstantData {
public:
    // Throws for a name that is there twice.
    explicit ConstantData(const std::vector<ConstantRaw>& rows);

    int SummonRequireItemCount() const { return _values.At("summonRequireItemCount"); }
    // The keepsakes that call a hero who begins with this rank. One that the tables don't know is the lowest.
    int MineralsForRank2() const { return _values.At("mineralsForRank2"); }
    int MineralsForRank3() const { return _values.At("mineralsForRank3"); }
    int MineralsForRank4() const { return _values.At("mineralsForRank4"); }
    int MineralsForRank5() const { return _values.At("mineralsForRank5"); }
    int MineralsToSummon(int initRank) const;
    int GemForGashapon() const { return _values.At("gemForGashapon"); }
    static constexpr int MaxRank = 5;
    static constexpr int MaxSubRank = 10;

private:
    Engine::OrderedMap<std::string, int> _values;
};

// Texts that designers have named.
class TextData {
public:
    explicit TextData(const std::vector<TextRaw>& rows);

    const std::string& DefaultMainQuestId() const { return _values.At("defaultQuestIdOfMain"); }
    const std::string& DefaultRegionQuestId() const { return _values.At("defaultQuestIdOfRegion"); }
    const std::string& DefaultChallengeQuestId() const { return _values.At("defaultQuestIdOfChallenge"); }
    const std::string& TutorialChapterId() const { return _values.At("tutorialChapterId"); }

private:
    Engine::OrderedMap<std::string, std::string> _values;
};

}  // namespace Tavrin::Omber
