/*
 * Copies the rows of constants and texts into tables by name, which the getters then search.
 */
#include "data/design/Constants.h"

#include "data/design/GameDataRaw.h"

namespace Tavrin::Omber {

ConstantData::ConstantData(const std::vector<ConstantRaw>& rows) {
    for (const ConstantRaw& row : rows) _values.Add(row.Id, row.Value);
}

int ConstantData::MineralsToSummon(int initRank) const {
    // Ranks 1 and 6 end in the default too and cost as much as rank 2.
    switch (initRank) {
        case 3: return MineralsForRank3();
        case 4: return MineralsForRank4();
        case 5: return MineralsForRank5();
        default: return MineralsForRank2();
    }
}

TextData::TextData(const std::vector<TextRaw>& rows) {
    for (const TextRaw& row : rows) _values.Add(row.Id, row.Value);
}

}  // namespace Tavrin::Omber
