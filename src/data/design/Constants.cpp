#include "data/design/Constants.h"

#include "data/design/GameDataRaw.h"

namespace Tavrin::Omber {

ConstantData::ConstantData(const std::vector<ConstantRaw>& rows) {
    for (const ConstantRaw& row : rows) _values.Add(row.Id, row.Value);
}

TextData::TextData(const std::vector<TextRaw>& rows) {
    for (const TextRaw& row : rows) _values.Add(row.Id, row.Value);
}

}  // namespace Tavrin::Omber
